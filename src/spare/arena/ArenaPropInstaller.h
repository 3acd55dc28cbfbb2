#pragma once
#include "data/maps/MapObjectData.h"
#include "engine/container/Container.h"
#include "stage/ground/ArenaProp.h"

// For a prop of several parts that ask for it and its record: the installer of Container::InstantiateWith.
struct ArenaPropInstaller {
    const QvSim::MODProp& Prop;
    ArenaProp& View;

    void operator()(Container& own) const
    {
        own.Bind<const QvSim::MODProp>().Instance(Prop);
        own.Bind<ArenaProp>().Instance(View);
    }
};
