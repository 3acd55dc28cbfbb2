#include "hub/windows/HubWindows.h"

#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/input/OpenLink.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Calm.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "hub/windows/SurveyManager.h"
#include "look/Build.h"
#include "look/windows/UIWindow.h"

namespace
{
constexpr Vector2 NewsSize{860, 520}, SurveySize{760, 380};
constexpr float NewsWidth = NewsSize.X - 120;

// Tells, when its window has gone, whether the player went to the survey.
class SurveyReport final : public Component
{
public:
    std::string SurveyId; // set by the template
    bool OpenedSurvey = false;

    void Inject(Container& services) override { _analytics = &services.Get<IMenuAnalytics>(); }
    void OnDestroy() override { _analytics->ReportSurveyPrompted(SurveyId, OpenedSurvey); }

private:
    IMenuAnalytics* _analytics = nullptr;
};
} // namespace

void ShowNews(const SceneObject& near, const std::vector<GameNewsEntry>& entries)
{
    UIWindow& window = OpenWindow(near, "News", "News", NewsSize);
    Calm::Await(window.Object());
    ScrollArea& area = AddScrollArea(window.Object(), "Entries");
    area.Rect().Fill(50, 40, 40, 60);
    area.Content->Get<ColumnLayout>()->Spacing = 26;
    for (const GameNewsEntry& news : entries) {
        SceneObject& entry = AddColumn(*area.Content, "Entry", 4);
        AddParagraph(entry, "Title", news.Title, NewsWidth, 28);
        AddParagraph(entry, "DateTime", news.DateTime, NewsWidth, Look::SmallSize, Look::QuietInk);
        AddParagraph(entry, "Body", news.Body, NewsWidth).Style.Bold = false;
    }
}

void ShowSurvey(const SceneObject& near, const SurveyInfo& survey)
{
    UIWindow& window = OpenWindow(near, "Survey", "What do you think?", SurveySize);
    Calm::Await(window.Object());
    auto& report = window.Object().AddWith<SurveyReport>([&](SurveyReport& made) { made.SurveyId = survey.SurveyId; });
    Text& words = AddWords(window.Object(), "Description", survey.Description);
    words.Shrinks = false;
    words.Rect().Fill(50, 50, 140, 60);
    AddButton(window.Object(), "Open", Plate::Green, {"To the survey", "Pictures/hud/check"},
              [&window, &report, survey, &surveys = near.Services().Get<SurveyManager>()] {
                  report.OpenedSurvey = true;
                  surveys.SetSurveyAsComplete(survey.SurveyId);
                  OpenLink(survey.SurveyURL);
                  window.Dismiss();
              })
        .Rect()
        .Place(Anchor::Lower, {0, 28}, {400, 96});
}
