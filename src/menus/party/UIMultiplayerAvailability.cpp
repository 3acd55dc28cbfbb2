/*
 * Keeps the multiplayer menu in step with one availability status: a small tinted chip, a large
 * notice, and a switch between the two. Both panels share a helper that joins the status with the
 * remaining time and passes them on together, while the switch listens to the status alone. Each
 * subscription begins in Inject and is tied to its component, so the pointers have to be set by
 * then; the builders at the end do that for the two panels.
 */
#include "menus/party/UIMultiplayerAvailability.h"

#include "base/TimeText.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "menus/party/ObservableMultiplayerStatus.h"
#include "reactive/Combine.h"

using enum MultiplayerAvailabilityStatus;

namespace
{
constexpr Color BGFullyAvailable = Look::Good, BGTempAvailable = Look::Gold, BGUnavailable = Color::Hex(0xf2a29b);

// The handler gets the status, and how long it lasts as the player reads it.
template <class Handler>
void Follow(Component& panel, const ObservableMultiplayerStatus& status, Handler handler)
{
    // A new value from either source runs the handler with the latest of both, so the time text
    // moves on even while the status stays the same.
    CombineLatest([](MultiplayerAvailabilityStatus now,
                     std::chrono::seconds left) { return std::pair(now, FormatTimeRemainingCompact(left)); },
                  status.CurrentStatus(), status.TimeUntilAvailabilityChange())
        .Subscribe([handler](const std::pair<MultiplayerAvailabilityStatus, std::string>& latest) {
            handler(latest.first, latest.second);
        })
        .AddTo(panel);
}
} // namespace

void UIMultiplayerAvailableStatusPanel::Inject(Container& /*services*/)
{
    Follow(*this, *Status, [this](MultiplayerAvailabilityStatus status, const std::string& time) {
        ImageBG->Tint = status == AvailableIndefinite ? BGFullyAvailable
                        : status == AvailableUntil    ? BGTempAvailable
                                                      : BGUnavailable;
        // The time is used just in the two states that have an end: with "5m" as its text, the
        // chip reads "Available for 5m" or "Available in 5m".
        TextStatus->Set(status == AvailableIndefinite ? "Available!"
                        : status == AvailableUntil    ? "Available for " + time
                        : status == UnavailableUntil  ? "Available in " + time
                                                      : "Unavailable at this time:( Try later.");
    });
}

void UIMultiplayerUnavailableStatusPanel::Inject(Container& /*services*/)
{
    Follow(*this, *Status, [this](MultiplayerAvailabilityStatus status, const std::string& time) {
        TextDescrip->Set(status == UnavailableUntil
                             ? "Multiplayer is scheduled to be available:"
                             : "Multiplayer is unavailable at this time :(\nPlease try again later.");
        TextTime->Set(time);
        // The text is set in each state, but its object is switched on only when there is a known
        // moment to wait for.
        TextTime->Object().SetActive(status == UnavailableUntil);
    });
}

void UIMultiplayerAvailabilityController::Inject(Container& /*services*/)
{
    Status->CurrentStatus()
        .Subscribe([this](MultiplayerAvailabilityStatus status) {
            // Every status other than these two counts as unavailable, and the loadout goes away
            // together with the chip.
            const bool isAvailable = status == AvailableUntil || status == AvailableIndefinite;
            SmallStatusPanel->SetActive(isAvailable);
            LoadoutPanel->SetActive(isAvailable);
            UnavailableStatusPanel->SetActive(!isAvailable);
        })
        .AddTo(*this);
}

UIMultiplayerAvailableStatusPanel& AddAvailableStatusPanel(SceneObject& parent, ObservableMultiplayerStatus& status)
{
    SceneObject& chip = parent.AddChild("Available");
    Image& background = AddSheet(chip, "Background", "Pictures/panels/chip");
    Text& words = AddWords(chip, "Status", "", Look::SmallSize);
    words.Rect().Fill(16, 16, 4, 4);
    // The fields are filled in the callback because Inject reads Status at once.
    return chip.AddWith<UIMultiplayerAvailableStatusPanel>([&](UIMultiplayerAvailableStatusPanel& made) {
        made.TextStatus = &words;
        made.ImageBG = &background;
        made.Status = &status;
    });
}

UIMultiplayerUnavailableStatusPanel& AddUnavailableStatusPanel(SceneObject& parent, ObservableMultiplayerStatus& status)
{
    SceneObject& panel = parent.AddChild("Unavailable");
    Text& words = AddWords(panel, "Description", "", 30);
    words.Shrinks = false;
    // Stretched between the left and right edges, so -40 makes it 40 narrower than the panel.
    words.Rect().SetAnchors(Anchor::Left, Anchor::Right).SetAnchoredPosition({0, -50}).SetSizeDelta({-40, 120});
    Text& time = AddWords(panel, "Time", "", Look::TitleSize);
    time.Rect().SetAnchoredPosition({0, -140}).SetSizeDelta({400, 60});
    return panel.AddWith<UIMultiplayerUnavailableStatusPanel>([&](UIMultiplayerUnavailableStatusPanel& made) {
        made.TextDescrip = &words;
        made.TextTime = &time;
        made.Status = &status;
    });
}
