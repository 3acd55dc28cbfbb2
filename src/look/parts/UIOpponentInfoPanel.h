/*
 * Fills in the name, level and portrait of another player, and skips what is missing. Both ways of
 * configuring go through Show, which cleans and cuts the name before it reaches the text.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <cctype>

// Another player at a glance. Each part may be missing.
class UIOpponentInfoPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Text* UsernameText = nullptr; // set by the template, like what follows
    Text* PlayerLevelText = nullptr;
    Image* Portrait = nullptr;

    void Configure(const std::string& displayName, int level, PicturePtr portrait)
    {
        Show(displayName, level);
        if (Portrait)
            Portrait->Picture = std::move(portrait);
    }
    void ConfigureAI(int level) { Show("AI", level); } // the portrait stays

    static std::string Shortened(const std::string& name)
    {
        constexpr int mostLetters = 18;
        std::string shown;
        int letters = 0;
        for (const char byte : name) {
            // In UTF-8 the bytes 10xxxxxx continue a letter, so only the others count: "é" is two
            // bytes but one letter.
            const bool beginsLetter = (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
            // The nineteenth letter returns before its first byte is added, so no letter is split
            // and a name of exactly 18 stays whole.
            if (beginsLetter && ++letters > mostLetters)
                return shown + "…";
            shown += std::iscntrl(static_cast<unsigned char>(byte)) ? ' ' : byte;
        }
        return shown;
    }

private:
    void Show(const std::string& name, int level)
    {
        if (UsernameText) {
            UsernameText->Style.HasTags = false; // it is somebody else's text
            UsernameText->Set(Shortened(name));
        }
        if (PlayerLevelText)
            PlayerLevelText->Set(std::to_string(level));
    }
};
