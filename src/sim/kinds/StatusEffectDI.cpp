#include "sim/kinds/StatusEffectDI.h"

#include "data/DataInterp.h"

namespace QvSim
{

StatModElementDI::StatModElementDI(const Data::ElementStatModData& data, int level)
{
    Stat = data.StatType();
    Function = data.Function();
    FixValue = Data::DataInterp::LinearFix(level, data.Value(), data.SValue());
    IntValue = FixValue.ToInt();
    DamageMultiplierValue = DamageMultiplier(data.ResistanceValue());
}

StatusEffectDI::StatusEffectDI(const Data::StatusEffectData& data, int level)
    : ResId(Data::Text(data.ResId())), Tags(data.Tags())
{
    for (const Data::StatusEffectElementWrapper* element : Data::Each(data.Elements())) {
        if (const auto* statMod = element->Element_as_ElementStatModData()) {
            Elements.push_back({Data::Text(element->StackId()), element->Combine(), StatModElementDI(*statMod, level)});
        } else if (const auto* healthOverTime = element->Element_as_ElementHealthOverTimeData()) {
            if (!healthOverTime->Damage())
                throw Data::BadRecord(ResId + ": an element changes health over time, but has no damage");
            Elements.push_back({Data::Text(element->StackId()), element->Combine(),
                                HealthOverTimeElementDI{Fixed(healthOverTime->RepeatSeconds()),
                                                        StatDrivenDamageFormula(*healthOverTime->Damage())}});
        }
    }
}

std::optional<StatusEffectDI> StatusEffectDI::TryCreate(const Data::StatusEffectData* own,
                                                        const flatbuffers::String* id, int level,
                                                        const StatusEffectGroup& library)
{
    if (own)
        return StatusEffectDI(*own, level);
    if (!id || id->size() == 0)
        return std::nullopt;
    const Data::Record<Data::StatusEffectData> record = library.TryGet(id->string_view());
    return record ? std::optional(StatusEffectDI(*record, level)) : std::nullopt;
}

} // namespace QvSim
