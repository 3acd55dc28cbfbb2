#pragma once
#include "sim/maps/Circle.h"
#include "sim/players/FactionSpecifier.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

// What slugs are worth in a fight, for comparing sides: twice as many count twice.
double StrengthOf(const QvSim::SlugStats& stats, double health);
double StrengthOnField(QvSim::SimWorld& world, QvSim::FactionSpecifier side, std::optional<QvSim::Circle> where = {});
double StrengthInPen(const QvSim::SimPlayer& player);
