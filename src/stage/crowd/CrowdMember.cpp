#include "stage/crowd/CrowdMember.h"

#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "stage/crowd/Crowd.h"

void CrowdMember::Inject(Container& services)
{
    _crowd = &services.Get<Crowd>();
}

void CrowdMember::Join(const TeamColor& colors, const TeamColor& team, float scale, SpriteRenderer& body)
{
    _colors = &colors;
    _team = &team;
    _scale = scale;
    _body = body;
    _aside = _nextAside = {};
    SetEnabled(true);
}

void CrowdMember::OnEnable()
{
    _crowd->_members.push_back(this);
}

void CrowdMember::OnDisable()
{
    std::erase(_crowd->_members, this);
}

void CrowdObstacle::Inject(Container& services)
{
    _crowd = &services.Get<Crowd>();
}

void CrowdObstacle::OnEnable()
{
    _crowd->_obstacles.push_back(this);
}

void CrowdObstacle::OnDisable()
{
    std::erase(_crowd->_obstacles, this);
}
