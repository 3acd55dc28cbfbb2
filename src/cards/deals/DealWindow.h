#pragma once
#include "look/Build.h"
#include "profile/ProfileInterface.h"
#include "reactive/Event.h"

class ModalUI;
class UIWindow;

// Asks before something is sold or bought. Its button starts the deal once; while that runs, nothing closes the window.
// It closes when all went well. Otherwise it stays, and says so.
class DealWindow final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Response = ProfileInterface::Response;

    UIWindow* Window = nullptr; // set by the template, like what follows
    Button* DealButton = nullptr;
    Text* Problem = nullptr;
    std::function<Task<Response>()> Deal;

    Event<const Response&> OnDone; // once the window has closed

    void Inject(Container& services) override;

private:
    Task<> Run();

    ModalUI* _modals = nullptr;
};

struct DealWindowLook {
    std::string Title;
    std::string ButtonName;
    Plate ButtonPlate;
    Label Price;
};
// Above everything else, until it is dismissed.
DealWindow& ShowDealWindow(const SceneObject& near, const DealWindowLook& look,
                           const std::function<void(SceneObject& content)>& build,
                           std::function<Task<DealWindow::Response>()> deal);
