#include "shell/loading/LoadingOverlayManager.h"

#include "shell/loading/UILoadingOverlay.h"

void LoadingOverlayManager::ShowLoadingOverlay(const Destination& destination, float share)
{
    Overlay->Show(destination, share);
}

void LoadingOverlayManager::HideLoadingOverlay()
{
    Overlay->Hide();
}

void LoadingOverlayManager::ShowProblem(const std::string& words, const std::exception_ptr& reason)
{
    std::string why;
    try {
        if (reason)
            std::rethrow_exception(reason);
    } catch (const std::exception& problem) {
        why = problem.what();
    } catch (...) {
    }
    Overlay->ShowProblem(words, why);
}
