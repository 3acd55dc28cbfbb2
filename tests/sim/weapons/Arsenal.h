#pragma once
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "sim/kinds/KindsFromRecords.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/units/Battlefield.h"

namespace QvSim
{

// Reads a design record from its JSON form, for tests that need a small one.
template <class Record>
Data::Record<Record> FromJson(const char* type, const std::string& json)
{
    static Data::JsonRecords reader(Data::ContentFolder::FromEnvironment().SchemaFolder());
    return reader.Read<Record>(type, json, "a record of this test");
}

// A battlefield with two slots for towers, on which slugs without abilities stand where they are put.
class Arsenal : public Battlefield
{
protected:
    Arsenal()
    {
        Document.slots = {{{10, 5}, 1, "", false, false, 0}, {{30, 5}, 2, "", false, false, 0}};
        Dummy.Abilities.clear();
        Dummy.SelfStats.MaxHealth.SetBaseValue(1000);
        Dummy.SelfStats.MoveSpeed.SetBaseValue(0);
    }
    UnitAgent& PutDummy(SimPlayer& owner, double x, double y) { return Guard(owner, x, y, &Dummy); }
    TowerSlot& Slot(int index) { return World().Managers.BuildSlots->Table[index]; }
    void Step(double seconds, int frames) // frames of another length
    {
        for (int i = 0; i < frames; ++i)
            Game->ExecuteFrame(++Frame, Fixed(seconds));
    }
    using Battlefield::Step;
    int Count(SimEventType type) { return static_cast<int>(EventsOf({type}).size()); }

    Fighter Dummy{"dummy"};
    StatusEffectGroup Effects;
};

} // namespace QvSim
