#pragma once
#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/scene/Component.h"

// Reports that its screen was opened, each time.
class UITrackScreenOnEnabled final : public Component
{
public:
    std::string ScreenId; // set by the template

    void Inject(Container& services) override { _analytics = &services.Get<IMenuAnalytics>(); }
    void OnEnable() override { _analytics->ReportScreenChange(ScreenId); }

private:
    IMenuAnalytics* _analytics = nullptr;
};
