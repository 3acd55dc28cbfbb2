/*
 * Holds what all scripted players share: a clock that lets them act only now and then, the orders
 * to send and to cast, and the choice of a player by name. Initialize has to come before the first
 * Update, since Act works on World and Player.
 */
#include "ScriptedPlayer.h"

#include "BlindPlayer.h"
#include "CasualPlayer.h"
#include "ThoughtfulPlayer.h"
#include "sim/commands/Executors.h"

#include <algorithm>
#include <stdexcept>

using namespace QvSim;

void ScriptedPlayer::Initialize(SimWorld& world, SimPlayer& player)
{
    World = &world;
    Player = &player;
}

void ScriptedPlayer::Update(Fixed deltaSeconds)
{
    Clock += deltaSeconds;
    if (Clock < NextOrderAt)
        return;
    // Set before Act, so that Act can still change it: CasualPlayer shortens the pause after a
    // cast and lengthens it after sending slugs.
    NextOrderAt = Clock + SecondsToNextOrder();
    Act();
}

bool ScriptedPlayer::Send(WaypointTargetData target)
{
    if (Player->SlugPen.IsEmpty())
        return false;
    SimCommand_SpawnUnitGroup order;
    order.Target = target;
    return Order(order);
}

bool ScriptedPlayer::StormNexus()
{
    return Send(WaypointTargetData(GorvaldOrNexusPosition(*Player, *World)));
}

bool ScriptedPlayer::Cast(const GorvaldAbility& ability, FixedVector2 place)
{
    // Tested here as well, so that true always means an order was given and the turn is used up.
    if (!ability.IsCooledDown() || Player->Energy < ability.AbilityData->EnergyCost)
        return false;
    SimCommand_UseGorvaldAbility order;
    order.AbilityRefId = ability.AbilityData->ResourceId;
    order.Pos = RawPositionData::From(place);
    return Order(order);
}

std::unique_ptr<ISimAI> MakeScriptedPlayer(const std::string& name, unsigned seed)
{
    if (name == "blind")
        return std::make_unique<BlindPlayer>(BlindPlayer::Round::Builds, seed);
    if (name == "blindtrain")
        return std::make_unique<BlindPlayer>(BlindPlayer::Round::Trains, seed);
    if (name == "blinddefend")
        return std::make_unique<BlindPlayer>(BlindPlayer::Round::Defends, seed);
    if (name == "thoughtful")
        return std::make_unique<ThoughtfulPlayer>(seed);
    const auto style = std::ranges::find(PlayStyle::All(), name, &PlayStyle::Name);
    // An unknown name throws, so a typing error can't pass for a result.
    if (style == PlayStyle::All().end())
        throw std::runtime_error("There is no style " + name);
    return std::make_unique<CasualPlayer>(*style, seed);
}
