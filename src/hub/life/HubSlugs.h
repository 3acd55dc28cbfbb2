#pragma once
#include <memory>
#include <vector>

class LocalProfile;
class Place;
struct SlugItemInstance;

// The player's own slugs stroll about the hub: one of each kind, the strongest first, and at most twelve.
std::vector<std::shared_ptr<SlugItemInstance>> ChooseHubSlugs(const LocalProfile& profile);
void SpawnSlugs(Place& hub);
