/*
 * Draws a thing as one sprite with a shadow, tinted for its owner, and adds a health bar when
 * first asked for one. Show may be called again to change the picture or owner, but it has to come
 * before ShowHealth, which reads the sprite's height.
 */
#include "arena/views/PlainView.h"

#include "arena/teams/ArenaTeamManager.h"
#include "arena/views/ArenaMaterialBlockDictionary.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/BarRenderer.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/OwnerInfo.h"
#include "sim/players/SimTeam.h"

void PlainView::Show(const std::string& picture, float height, const QvSim::OwnerInfo& owner)
{
    // Made once and then reused, so a repeated Show does not stack sprites and shadows.
    if (!_sprite) {
        _sprite = Object().Add<SpriteRenderer>();
        RingRenderer::AddShadow(Object(), height * 0.4f);
    }
    _sprite->Picture = _services->Get<Assets>().Get<Picture>(picture);
    _sprite->Height = height;
    // Cleared first, so that a thing which lost its team does not keep the old tint.
    _sprite->OwnerColors = nullptr;
    const auto& teams = _services->Get<ArenaTeamManager>();
    const QvSim::SimTeam* team = owner.TryGetTeamOwner();
    if (!team)
        return;
    const TeamColor& teamColor = *teams.GetArenaTeamConfig(team->TeamNumber)->TeamColor;
    const QvSim::SimPlayer* player = owner.TryGetPlayerOwner();
    const ArenaPlayerConfig* config = player ? teams.GetArenaPlayerConfig(player->PlayerNumber) : nullptr;
    _sprite->OwnerColors =
        _services->Get<ArenaMaterialBlockDictionary>().Get(config ? *config->Colors : teamColor, teamColor);
}

void PlainView::ShowHealth(const QvSim::Destructible& body)
{
    if (!_bar) {
        SceneObject& bar = Object().AddChild("Health");
        bar.SetLocalPosition({0, _sprite->Height * 1.1f, 0});
        _bar = bar.Add<BarRenderer>(0.9f);
    }
    // 60 of 80 gives 0.75. A body without maximum health gets an empty bar and no division by
    // zero.
    _bar->Share = body.MaxHealth > 0 ? float(body.Health) / float(body.MaxHealth) : 0;
    _bar->SetEnabled(body.Health != body.MaxHealth);
}
