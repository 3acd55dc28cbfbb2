#pragma once
#include "engine/math/Vector3.h"
#include "schema/effects_generated.h"
#include "stage/effects/ArenaBursts.h"

#include <optional>
#include <string>

// Something to see and hear that is made of parts, as content describes it: schema/effects.fbs tells what they mean.
struct Effect {
    struct Part {
        float After;
        float Every; // 0: only once
        bool Everywhere;
        float Height;
        std::optional<Burst> Particles;
        int Number;
        float Size;
        float SizeOfRadius;
        float Forwards;
        Color Tint;
        float Wave;
        std::string Sound;
        float Shake;
    };

    using PartList = flatbuffers::Vector<flatbuffers::Offset<Data::EffectPartData>>;
    Effect(const PartList* parts, const Color& color, const ArenaBursts& bursts); // no list: nothing to see

    ::Color Color; // of its waves
    std::vector<Part> Parts;
    bool IsAtOnce = true; // all of it comes in the moment in which it begins
};

// Where an effect plays.
struct EffectPlace {
    Vector3 Position;
    float Radius = 1;
    Vector3 Direction{}; // of the shot that it belongs to
};
