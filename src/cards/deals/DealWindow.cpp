#include "cards/deals/DealWindow.h"

#include "base/Log.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/windows/UIWindow.h"

namespace
{
constexpr Vector2 WindowSize{760, 440};
} // namespace

void DealWindow::Inject(Container& services)
{
    _modals = &services.Get<ModalUI>();
    DealButton->RunOnPress([this] { return Run(); });
}

Task<> DealWindow::Run()
{
    Window->MayClose = false;
    Problem->Object().SetActive(false);
    const auto deal = Wait(Deal(), Token());
    const TaskStatus status = co_await Outcome(deal);
    if (status == TaskStatus::Cancelled)
        co_return;
    Window->MayClose = true;
    if (status == TaskStatus::Completed && deal.Value().Error <= ProfileError::None) {
        const Response response = deal.Value();
        const Event<const Response&> done = std::move(OnDone); // the window ends with its overlay
        PlaySound(Object(), "coin");
        Window->Dismiss();
        done.Publish(response);
        co_return;
    }
    if (status == TaskStatus::Failed)
        Log::Exception(deal.Error());
    Problem->Object().SetActive(true);
    if (!_modals->IsTopModal(*Window)) // Escape was pressed meanwhile
        Window->Show();
}

DealWindow& ShowDealWindow(const SceneObject& near, const DealWindowLook& look,
                           const std::function<void(SceneObject& content)>& build,
                           std::function<Task<DealWindow::Response>()> deal)
{
    UIWindow& window = OpenWindow(near, "Deal", look.Title, WindowSize);
    SceneObject& object = window.Object();
    SceneObject& content = object.AddChild("Content");
    content.Rect()->Fill(40, 40, 84, 56);
    build(content);
    Text& problem = AddWords(object, "Problem", "That did not work. Please try again.", Look::SmallSize, Look::Worse);
    problem.Rect().Place(Anchor::LowerLeft, {36, 30}, {380, 36});
    problem.Object().SetActive(false);
    Button& button = AddButton(object, look.ButtonName, look.ButtonPlate, look.Price);
    button.Rect().Place(Anchor::LowerRight, {-24, -32}, {320, 104});

    DealWindow& made = object.AddWith<DealWindow>([&](DealWindow& it) {
        it.Window = &window;
        it.DealButton = &button;
        it.Problem = &problem;
        it.Deal = std::move(deal);
    });
    return made;
}
