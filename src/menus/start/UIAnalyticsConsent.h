#pragma once
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class Button;
class Preferences;
class Scene;
class Text;

// Asks whether the game may report how battles go. Nothing closes it but an answer.
class UIAnalyticsConsent final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr const char* MayCollect = "dataPref"; // the player's answer: 1 for yes; none until they were asked

    Button* OkayButton = nullptr; // set by the template, like what follows
    Button* RejectButton = nullptr;
    Button* DataPrivacyButton = nullptr;
    Text* Question = nullptr;
    Text* Detail = nullptr;

    Task<> CompletionTask() const { return _completion.Task(); }

    void Inject(Container& services) override;

private:
    void Answer(bool mayCollect);
    void Explain();

    Preferences* _preferences = nullptr;
    TaskSource<> _completion;
};

UIAnalyticsConsent& AddAnalyticsConsent(Scene& scene); // above everything else
