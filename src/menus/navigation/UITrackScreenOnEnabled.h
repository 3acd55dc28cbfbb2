#pragma once
#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/scene/Component.h"

#include <utility>

// Reports that its screen was opened, each time. Those that are hidden before anybody saw them were not.
class UITrackScreenOnEnabled final : public Component
{
public:
    std::string ScreenId; // set by the template

    void Inject(Container& services) override { _analytics = &services.Get<IMenuAnalytics>(); }
    void OnEnable() override { _isNew = true; }
    void LateUpdate() override
    {
        if (std::exchange(_isNew, false))
            _analytics->ReportScreenChange(ScreenId);
    }

private:
    bool _isNew = false;
    IMenuAnalytics* _analytics = nullptr;
};
