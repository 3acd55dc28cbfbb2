#include "profile/TooltipPersistenceManager.h"

#include "data/forms/IdList.h"
#include "profile/saves/LocalSaveManager.h"

bool TooltipPersistenceManager::ShouldShowTooltip(const std::string& tooltipId) const
{
    return !Data::Contains(_save.Data().NoShowTooltips, tooltipId);
}

void TooltipPersistenceManager::ClearNoShowTooltips()
{
    if (!_save.Data().NoShowTooltips)
        return;
    _save.Data().NoShowTooltips->clear();
    _save.Save().Forget();
}
