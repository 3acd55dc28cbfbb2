/*
 * Takes reports from battles, the profile and the menus through three separate interfaces and
 * gathers them in one object, so that each caller needs only its own interface. It is given a sink
 * and the local profile when it is made, and it keeps state between calls: the encounter's
 * parameters, the context of a screen change and the attribution manager. A context has to be set
 * before the report it is meant for.
 */
#pragma once
#include "encounters/IEncounterAnalytics.h"
#include "encounters/IMenuAnalytics.h"
#include "profile/IProfileAnalytics.h"
#include "shell/analytics/AppsFlyerAnalyticsManager.h"

// The one place that names reports and what they carry. Whether they go anywhere is the sink's business.
class CustomAnalyticsManager final : public IEncounterAnalytics, public IProfileAnalytics, public IMenuAnalytics
{
public:
    CustomAnalyticsManager(IAnalyticsSink& sink, ILocalProfile& profile) : _sink(sink), _profile(profile) {}

    void SetEncounterInfo(const ArenaConfig& battle) override;
    void ReportLevelState(EncounterState state, const Data::LevelSetupData& level) override;
    void ReportQuickPlayOutcome(EncounterState state) override;

    void ReportSpentCurrency(CurrencyType currency, int amount) override;
    void ReportLootCurrency(CurrencyType currency, int amount) override;
    void ReportLootItem(const Data::ItemInstanceDataT& item) override;
    void ReportPlayerLevelUp(int newLevel) override;
    void ReportUnlockIsland(const std::string& islandId) override;
    void ReportBuyItem(const ItemInstanceDefinition& item, const PurchasePrice& price,
                       const std::string& source) override;
    void ReportBuyCaravanOffer(const std::vector<ItemInstanceDefinition>& items, int price, int offerIndex) override;
    void ReportBuyShopOffer(const std::string& shopId, const std::vector<ItemInstanceDefinition>& items,
                            const PurchasePrice& price) override;

    // Sends nothing itself: it only stores the words, and a second call replaces what the first
    // one left.
    void SetScreenChangeContext(std::string action) override { _screenChangeContext = std::move(action); }
    void ReportScreenChange(const std::string& screenId) override;
    void ReportGemPresses(int count) override;
    void ReportSurveyPrompted(const std::string& surveyId, bool openedSurvey) override;

private:
    void Report(const std::string& eventName, AnalyticsParameters details = {}); // with the player's state before them
    AppsFlyerAnalyticsManager& Attribution();

    // Both are held by reference and not owned, so the sink and the profile must outlive this
    // object.
    IAnalyticsSink& _sink;
    ILocalProfile& _profile;
    std::optional<AppsFlyerAnalyticsManager> _attribution; // once the profile is filled
    AnalyticsParameters _encounter;
    std::string _screenChangeContext;
};
