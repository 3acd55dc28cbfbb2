#include "arena/effects/Effect.h"

#include "data/Record.h"

Effect::Effect(const PartList* parts, const ::Color& color, const ArenaBursts& bursts) : Color(color)
{
    for (const Data::EffectPartData* part : Data::Each(parts)) {
        const std::string particles = Data::Text(part->Particles());
        Parts.push_back({.After = part->After(),
                         .Every = part->Every(),
                         .Everywhere = part->Everywhere(),
                         .Height = part->Height(),
                         .Particles = particles.empty() ? std::nullopt : std::optional(bursts.Find(particles)),
                         .Number = part->Number(),
                         .Size = part->Size(),
                         .SizeOfRadius = part->SizeOfRadius(),
                         .Forwards = part->Forwards(),
                         .Tint = part->IsTinted() ? color : Colors::White,
                         .Wave = part->Wave(),
                         .Sound = Data::Text(part->Sound()),
                         .Shake = part->Shake()});
        IsAtOnce = IsAtOnce && part->After() <= 0 && part->Every() <= 0;
    }
}
