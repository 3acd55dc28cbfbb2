#pragma once
#include "engine/scene/SceneObject.h"
#include "look/windows/UIStackableModal.h"

// Lets Escape close its object, for as long as that is shown and on top.
class UIStackedPanel final : public UIStackableModal
{
public:
    void Hide() override { Object().SetActive(false); }

    void OnEnable() override { Show(); }
    void OnDisable() override { UIStackableModal::Hide(); }
};
