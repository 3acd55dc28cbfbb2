/*
 * Marks a tab as chosen by its backing and text colour; a null button or one without a face is
 * skipped.
 */
#include "look/tabs/TabFace.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Look.h"

void TabFace::Show(bool isChosen)
{
    Chosen->SetActive(isChosen);
    if (Words)
        Words->Style.Color = isChosen ? Look::Ink : Look::Paper;
}

void TabFace::Show(const Button* button, bool isChosen)
{
    if (TabFace* face = button ? button->Object().Get<TabFace>() : nullptr)
        face->Show(isChosen);
}
