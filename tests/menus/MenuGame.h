#pragma once
#include "cards/ItemGame.h"
#include "menus/MenuReports.h"
#include "menus/navigation/NavPanel.h"
#include "menus/navigation/NavPanelManager.h"
#include "menus/shops/CavernShopOffersProvider.h"

// A menu whose screens have a main one below them.
class MenuGame : public ItemGame
{
protected:
    using ItemGame::ItemGame;

    void BindMore(Container& menu) override
    {
        menu.Bind<MenuReports, IMenuAnalytics>().Value();
        menu.Bind<NavPanelManager>();
        menu.Bind<GameTimeProvider>().Value(menu.Get<Clock>());
        menu.Bind<CavernShopOffersProvider>();
    }
    void OpenMenu()
    {
        ItemGame::OpenMenu();
        Screens().Begin(AddNavPanel(*Canvas, "Main"));
    }
    NavPanelManager& Screens() { return Canvas->Services().Get<NavPanelManager>(); }

    void GoBack() override
    {
        if (Screens().AtRoot())
            ++StepsBack;
        else
            Screens().GoBack();
    }
};
