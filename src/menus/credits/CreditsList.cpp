#include "menus/credits/CreditsList.h"

#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"

#include <stdexcept>

namespace
{
constexpr float PaddingHeight = 60;
constexpr float PictureHeight = 120;

void AddLine(SceneObject& column, const std::string& words, float size, const Color& color)
{
    FixSize(AddWords(column, "Line", words, size, color), CreditsWidth, size * 1.5f);
}

void AddPictures(SceneObject& column, const std::vector<std::string>& names)
{
    SceneObject& row = AddRow(column, "Pictures", 40);
    for (const std::string& name : names) {
        const auto& assets = column.Services().Get<Assets>();
        const bool isSlug = assets.Contents().Find("SlugIcons/" + name) != nullptr;
        const PicturePtr picture = FindPicture(column, (isSlug ? "SlugIcons/" : "Pictures/") + name);
        if (!picture)
            throw std::runtime_error(Format("The credits show '{0}', which does not exist", name));
        const float width = PictureHeight * picture->Size().X / picture->Size().Y;
        AddPicture(row, name, picture, {width, PictureHeight});
    }
}
} // namespace

void AddCredits(SceneObject& column, const CreditsList& list)
{
    for (const auto& [type, value] : list.credits) {
        if (type == "padding") {
            column.AddChild("Padding").NeedRect().SetSizeDelta({CreditsWidth, PaddingHeight});
            continue;
        }
        if (value.empty())
            throw std::runtime_error(Format("A '{0}' of the credits has no value", type));
        if (type == "image") {
            AddPictures(column, value);
        } else if (type == "group") {
            AddLine(column, value[0], 34, Look::Gold);
            for (std::size_t i = 1; i < value.size(); ++i)
                AddLine(column, value[i], 28, Look::Paper);
        } else if (type == "heading") {
            AddLine(column, value[0], 44, Look::Paper);
        } else if (type == "headingSmall") {
            AddLine(column, value[0], 26, Look::QuietPaper);
        } else if (type == "name") {
            AddLine(column, value[0], 28, Look::Paper);
        } else {
            throw std::runtime_error(Format("'{0}' is nothing that credits can show", type));
        }
    }
}
