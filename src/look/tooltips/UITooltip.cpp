/*
 * Runs a tooltip window and describes how to build one. Inject takes the config and wires the
 * buttons, which both end in Close. The template makes the window, then its words and buttons, and
 * last the UITooltip that points to them.
 */
#include "look/tooltips/UITooltip.h"

#include "engine/container/Container.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/UIWindow.h"

void UITooltip::Inject(Container& services)
{
    _memory = &services.Get<TooltipMemory>();
    // Kept as a member, because the presses read it long after Inject has returned.
    _config = services.Get<Config>();
    ButtonDismiss->OnPress.Subscribe([this] { Close(_config.ShowOnce); });
    if (!ButtonDontShowAgain)
        return;
    ButtonDontShowAgain->Object().SetActive(_config.DisplayDontShowAgainButton);
    if (_config.DisplayDontShowAgainButton)
        ButtonDontShowAgain->OnPress.Subscribe([this] { Close(true); });
}

void UITooltip::Close(bool forGood)
{
    // Recorded first, as dismissing the window can set off listeners that take the tooltip away.
    if (forGood)
        _memory->SetNoShow(_config.TooltipId);
    Window->Dismiss();
}

Template UITooltipTemplate(std::string title, std::string words)
{
    // The lambda owns both strings and only reads them, so one template can build several
    // tooltips.
    return {"Tooltip", [title = std::move(title), words = std::move(words)](SceneObject& object) {
                object.NeedRect().SetSizeDelta({700, 300});
                UIWindow& window = AddUIWindow(object, "Window", title, {700, 300}, false);
                SceneObject& body = window.Object();
                // This has to run before the paragraph and the row are added, or the column would
                // ignore them too.
                for (const auto& part : body.Children()) // what the window itself has keeps its place
                    part->Add<FixedSize>().Ignored = true;
                body.Add<FitContent>().Width = false;
                auto& column = body.Add<ColumnLayout>();
                // The 40 on either side leaves 620 of the window's 700, the width given to the
                // paragraph.
                column.Padding = {40, 40, 72, 36};
                column.Spacing = 24;
                column.Align = Anchor::Upper;
                AddParagraph(body, "Text", words, 620);
                SceneObject& row = AddRow(body, "Buttons", 16);
                Button& again = AddButton(row, "DontShowAgain", Plate::Paper, "Don't show again");
                again.Rect().SetSizeDelta({340, Look::Thumb});
                Button& dismiss = AddButton(row, "Dismiss", Plate::Green, "OK");
                UITooltip& tooltip = object.Add<UITooltip>();
                tooltip.Window = &window;
                tooltip.ButtonDismiss = &dismiss;
                tooltip.ButtonDontShowAgain = &again;
            }};
}
