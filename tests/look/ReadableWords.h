/*
 * Judges the words on a screen by what was really drawn. The constructor captures a picture of the
 * game, and Check then walks through the texts below a screen, works out which pixels their
 * letters cover and tests whether they are cut, too high, too small or too faint. Positions come
 * from the live scene but colours from the picture, so nothing may move between the two steps.
 * Failures are reported as EXPECTs, so one call lists all the bad texts.
 */
#pragma once
#include "engine/loop/Engine.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Look.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

// Everybody can read a screen: no letters are smaller than the least size, and all of them differ enough from what lies
// behind them.
class ReadableWords
{
public:
    explicit ReadableWords(Engine& game) : _picture(game.Graphics.Capture()) {}

    void Check(const SceneObject& screen) const
    {
        for (const Text* text : screen.GetAllBelow<Text>()) {
            const Rectangle whole = AreaOf(*text), area = PartInSight(*text, whole);
            // Outlined words are left out because their neighbouring copy, not the background,
            // would be measured behind them.
            if (text->Get().empty() || text->Style.Color.A == 0 || area.IsEmpty() || IsOutlined(*text))
                continue;
            const std::string what = text->Object().Path() + ": " + text->Get();
            // In a list that scrolls sideways, words may rightly be cut at its edge.
            const auto* list = text->Object().GetAbove<ScrollArea>();
            if (!list || !list->Sideways)
                EXPECT_GE(area.Width, whole.Width - 2) << "cut: " << what;
            EXPECT_LE(text->Size().Y, text->Rect().Size().Y * 1.25f + 4) << "too high: " << what;
            EXPECT_GE(SizeOf(*text), Look::LeastSize - 0.5f) << what;
            EXPECT_GE(Contrast(text->Style.Color, BehindWords(area, text->Style.Color)), 4.45) << what;
        }
    }

private:
    // Set several times, the first ones as an edge around the last.
    static bool IsOutlined(const Text& text)
    {
        // The text is among the children itself, so one match is normal and only a second one
        // makes an outline.
        return std::ranges::count_if(text.Object().Parent()->Children(), [&text](const auto& sibling) {
                   const auto* other = sibling->template Get<Text>();
                   return other && other->Get() == text.Get();
               }) > 1;
    }
    static Rectangle OnScreen(const UIRect& rect, const Rectangle& area)
    {
        const Matrix4& toScreen = rect.Object().ToWorld();
        return Rectangle::Between(toScreen.Point(Vector3(area.Lower())).Flat(),
                                  toScreen.Point(Vector3(area.Upper())).Flat());
    }
    // Of the letters, in pixels.
    Rectangle AreaOf(const Text& text) const
    {
        const Rectangle place = text.Rect().Area();
        const Vector2 size = text.Size(), free = place.Size() - size;
        // The alignment is used as a number: 0 keeps the letters at the left, 1 moves them by half
        // the free room and 2 by all of it. With 100 units of letters in a place of 300, these are
        // 0, 100 and 200.
        const float left = free.X * 0.5f * static_cast<float>(text.Style.Alignment);
        return OnScreen(text.Rect(), {place.X + left, place.Y + free.Y * text.VerticalAlign, size.X, size.Y});
    }
    // Nothing of lines that a list has not reached yet.
    Rectangle PartInSight(const Text& text, const Rectangle& all) const
    {
        Rectangle seen = Intersection(all, {0, 0, float(_picture.Width), float(_picture.Height)});
        if (const auto* clip = text.Object().GetAbove<ClipArea>())
            seen = Intersection(seen, OnScreen(clip->Rect(), clip->Rect().Area()));
        // Only a loss of height makes the text count as out of sight. A loss of width is kept,
        // because Check reports it as cut.
        return seen.Height < all.Height * 0.9f ? Rectangle() : seen;
    }
    float SizeOf(const Text& text) const
    {
        // A square of one unit tells how many pixels a unit takes. Dividing by the canvas scale
        // turns the size back into canvas units, so the least size holds on any screen.
        const float pixels = OnScreen(text.Rect(), {0, 0, 1, 1}).Height;
        // Words that prefer 400 units in a place of 300 shrink to 0.75, so a size of 24 is judged
        // as 18.
        const float shrunk = text.Shrinks ? std::min(1.0f, text.Rect().Size().X / text.PreferredSize(0)) : 1;
        return text.Style.Size * shrunk * pixels / text.Object().GetAbove<ScreenCanvas>()->ScaleFactor();
    }

    // The most frequent colour that the letters don't have.
    Color BehindWords(const Rectangle& area, const Color& letters) const
    {
        std::map<std::uint32_t, int> counts;
        for (int y = int(area.Y); y < int(area.Top()); ++y)
            for (int x = int(area.X); x < int(area.Right()); ++x)
                ++counts[_picture.At(x, _picture.Height - 1 - y)];
        std::pair<Color, int> most;
        for (const auto& [pixel, count] : counts) {
            const Color color{float(pixel & 255) / 255, float(pixel >> 8 & 255) / 255, float(pixel >> 16 & 255) / 255};
            const float apart =
                std::abs(color.R - letters.R) + std::abs(color.G - letters.G) + std::abs(color.B - letters.B);
            // Colours this near to that of the letters are taken for the letters themselves, which
            // might otherwise win in bold words.
            if (count > most.second && apart > 0.06f)
                most = {color, count};
        }
        return most.first;
    }
    // The contrast ratio of WCAG: 1 for equal colours, 1.05 / 0.05 = 21 for black and white. The
    // order of the two doesn't matter.
    static double Contrast(const Color& a, const Color& b)
    {
        const auto light = [](const Color& color) {
            const auto linear = [](double share) {
                return share <= 0.04 ? share / 12.92 : std::pow((share + 0.055) / 1.055, 2.4);
            };
            return 0.2126 * linear(color.R) + 0.7152 * linear(color.G) + 0.0722 * linear(color.B) + 0.05;
        };
        return std::max(light(a), light(b)) / std::min(light(a), light(b));
    }

    PixelImage _picture;
};
