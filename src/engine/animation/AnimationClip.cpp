#include "engine/animation/AnimationClip.h"
#include "base/Json.h"
#include <algorithm>
#include <array>

namespace
{
constexpr std::size_t GreatestLength = 1 << 20;
constexpr std::string_view PropertyNames[] = {"PositionX", "PositionY", "PositionZ", "RotationX", "RotationY",
                                              "RotationZ", "ScaleX",    "ScaleY",    "ScaleZ",    "Red",
                                              "Green",     "Blue",      "Alpha",     "Active"};
constexpr std::string_view EasingNames[] = {"Smooth", "Linear", "Step"};

struct TrackText {
    std::string Path;
    std::string Property;
    std::string Easing = "Smooth";
    std::vector<float> Keys;
    using Fields = FieldsOf<&TrackText::Path, &TrackText::Property, &TrackText::Easing, &TrackText::Keys>;
};
struct ClipText {
    std::string Name;
    float Seconds = 1;
    std::vector<TrackText> Tracks;
    using Fields = FieldsOf<&ClipText::Name, &ClipText::Seconds, &ClipText::Tracks>;
};
} // namespace

float AnimationTrack::At(float time) const
{
    if (Keys.empty())
        return 0;
    auto next = std::ranges::upper_bound(Keys, time, {}, &AnimationKey::Time);
    if (next == Keys.begin())
        return next->Value;
    const AnimationKey& last = *(next - 1);
    if (next == Keys.end() || Easing == Easing::Step)
        return last.Value;
    float share = (time - last.Time) / (next->Time - last.Time);
    if (Easing == Easing::Smooth)
        share = share * share * (3 - 2 * share);
    return last.Value + (next->Value - last.Value) * share;
}

Result<AnimationClip> AnimationClip::Read(std::string_view json)
{
    Result<ClipText> text = ReadJson<ClipText>(json, GreatestLength);
    if (!text)
        return Refusal(text.Why());
    AnimationClip clip{text->Name, text->Seconds, {}};
    for (const TrackText& from : text->Tracks) {
        auto property = std::ranges::find(PropertyNames, from.Property);
        auto easing = std::ranges::find(EasingNames, from.Easing);
        if (property == std::end(PropertyNames) || easing == std::end(EasingNames) || from.Keys.size() % 2 != 0)
            return Refusal(Format("Clip {0} has a bad track for {1}.", clip.Name, from.Path));
        AnimationTrack& track = clip.Tracks.emplace_back(from.Path, AnimatedProperty(property - PropertyNames));
        track.Easing = ::Easing(easing - EasingNames);
        for (std::size_t i = 0; i < from.Keys.size(); i += 2)
            track.Keys.push_back({from.Keys[i], from.Keys[i + 1]});
        if (!std::ranges::is_sorted(track.Keys, {}, &AnimationKey::Time))
            return Refusal(Format("Clip {0} has keys out of order for {1}.", clip.Name, from.Path));
    }
    return clip;
}
