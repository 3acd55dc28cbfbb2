#pragma once
#include "arena/battle/ILoadingOverlay.h"
#include "engine/scene/Component.h"
#include "shell/loading/Destination.h"

#include <exception>

class UILoadingOverlay;

// Covers the whole window while a scene is loaded.
class LoadingOverlayManager final : public Component, public ILoadingOverlay
{
public:
    UILoadingOverlay* Overlay = nullptr; // set by the scene's builder

    // What loads next fills this share of what is left of the bar.
    void ShowLoadingOverlay(const Destination& destination, float share = 1);
    void HideLoadingOverlay();
    void Hide() override { HideLoadingOverlay(); }

    // Stays for good, since there is nothing left that could be shown instead.
    void ShowProblem(const std::string& words, const std::exception_ptr& reason);
};
