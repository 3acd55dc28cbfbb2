#include "sim/components/Destructible.h"
#include "sim/kinds/StatDrivenDamageFormula.h"

#include <gtest/gtest.h>

using namespace QvSim;

TEST(Destructible, TakesDamageAndHealingWithinItsBounds)
{
    struct Case {
        const char* Name;
        int Health;
        QvSim::Damage Damage;
        int NewHealth;
        int Reports;
    };
    for (const Case& c : {
             Case{"all kinds of damage add up", 50, {1, 2, 3, 4, 5, 0}, 35, 1},
             Case{"never below 0", 5, {9, 0, 0, 0, 0, 0}, 0, 1},
             Case{"what heals does nothing else", 50, {40, 0, 0, 0, 0, 7}, 57, 1},
             Case{"never above the maximum, yet it is told", 100, {0, 0, 0, 0, 0, 7}, 100, 1},
             Case{"negative damage heals", 50, {-10, 0, 0, 0, 0, 0}, 60, 1},
             Case{"amounts that cancel out are no damage", 50, {5, -5, 0, 0, 0, 0}, 50, 0},
             Case{"the dead can't be healed", 0, {0, 0, 0, 0, 0, 7}, 0, 0},
         }) {
        Destructible body;
        int reports = 0;
        body.OnHealthChanged = [&](const Damage&, int newHealth) { reports += newHealth == c.NewHealth; };
        body.Configure(100);
        body.SetHealth(c.Health);
        body.ReceiveDamage(c.Damage);
        EXPECT_EQ(body.Health, c.NewHealth) << c.Name;
        EXPECT_EQ(reports, c.Reports) << c.Name;
    }
}

TEST(Destructible, HealthMovesWithItsMaximum)
{
    Destructible body;
    int reports = 0;
    body.OnMaxHealthChanged = [&](int) { ++reports; };
    body.Configure(200);
    body.SetHealth(120);
    body.SetNewMaxHealth(250);
    EXPECT_EQ(body.Health, 170);
    body.SetNewMaxHealth(250);
    EXPECT_EQ(reports, 1);
    body.SetNewMaxHealth(50);
    EXPECT_FALSE(body.IsAlive());
}

TEST(StatDrivenDamageFormula, AddsTheRoundedShareOfTheStat)
{
    const StatDrivenDamageFormula formula(Damage(0, 4, 0, 0, 0, 1),
                                          DamageMultiplier(1, Fixed(0.5), 0, 0, 0, Fixed(-0.5)));
    EXPECT_EQ(formula.Calculate(7), Damage(7, 8, 0, 0, 0, -2));
}
