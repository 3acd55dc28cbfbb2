#include "engine/text/TextLayout.h"
#include "engine/text/Characters.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextTags.h"

namespace
{
constexpr float SpriteHeight = 1.1f; // of the letters' size
constexpr float SpriteDepth = 0.2f;  // below the baseline

constexpr int LongestRun = 64; // characters: a device has no room for pictures of any width

// Neighbours that can be drawn in one go.
bool AreAlike(const TextLayout::Run& a, const TextLayout::Run& b)
{
    return a.Text.size() + b.Text.size() <= LongestRun && !a.Sprite && !b.Sprite && a.Size == b.Size &&
           a.Bold == b.Bold && a.Color == b.Color && a.HasOwnColor == b.HasOwnColor && a.Link == b.Link;
}

// Puts runs side by side into lines, and the lines below each other.
class LineSetter
{
public:
    LineSetter(Fonts& fonts, const TextStyle& style, float width) : _fonts(fonts), _style(style), _limit(width) {}

    void Add(const TextLayout::Run& run)
    {
        if (run.Text == "\n")
            return EndWord(), EndLine(run.Size);
        if (run.Sprite)
            return AddToWord(run);
        _limit == TextLayout::Unlimited ? AddUnbroken(run) : AddWords(run);
    }

    std::vector<TextLayout::Run> Finish(Rectangle& area, int& lineCount)
    {
        EndWord();
        EndLine(_style.Size);
        float width = 0;
        for (const Line& line : _lines)
            width = std::max(width, line.Width);
        float share = _style.Alignment == TextAlignment::Left     ? 0
                      : _style.Alignment == TextAlignment::Center ? 0.5f
                                                                  : 1;
        float column = _limit == TextLayout::Unlimited ? width : _limit;
        for (const Line& line : _lines)
            for (std::size_t i = line.First; i < line.End; i++)
                _runs[i].Area.X += (column - line.Width) * share;
        area = {(column - width) * share, _y, width, -_y};
        lineCount = int(_lines.size());
        return std::move(_runs);
    }

private:
    struct Line {
        std::size_t First;
        std::size_t End;
        float Width;
    };

    void AddUnbroken(const TextLayout::Run& run)
    {
        for (std::string_view rest = run.Text; !rest.empty();) {
            TextLayout::Run part = run;
            part.Text = rest.substr(0, BytesOf(rest, LongestRun));
            rest.remove_prefix(part.Text.size());
            AddToWord(std::move(part));
        }
    }

    // A line may break after each space. What is too long for a line of its own breaks anywhere.
    void AddWords(const TextLayout::Run& run)
    {
        std::string_view rest = run.Text;
        while (!rest.empty()) {
            std::size_t space = rest.find(' ');
            std::size_t length = space == std::string_view::npos ? rest.size() : space;
            if (length > 0) {
                TextLayout::Run part = run;
                part.Text = rest.substr(0, length);
                AddToWord(std::move(part));
            }
            if (space == std::string_view::npos)
                return;
            EndWord();
            TextLayout::Run gap = run;
            gap.Text = " ";
            gap.Area.Width = _fonts.Width(" ", run.Size, run.Bold);
            _x += gap.Area.Width;
            _line.push_back(std::move(gap));
            rest.remove_prefix(space + 1);
        }
    }

    void AddToWord(TextLayout::Run part)
    {
        part.Area.Width = part.Sprite ? part.Size * SpriteHeight * part.Sprite->Size().X / part.Sprite->Size().Y
                                      : _fonts.Width(part.Text, part.Size, part.Bold);
        _wordWidth += part.Area.Width;
        _word.push_back(std::move(part));
    }

    void EndWord()
    {
        if (_x > 0 && _x + _wordWidth > _limit)
            EndLine(_style.Size);
        for (TextLayout::Run& part : _word) {
            while (!part.Sprite && _x + part.Area.Width > _limit && BreakOff(part))
                ;
            Append(std::move(part));
        }
        _word.clear();
        _wordWidth = 0;
    }

    // Ends the line with as many letters of the part as it has room for. False when that is all of them.
    bool BreakOff(TextLayout::Run& part)
    {
        const int fitting = _fonts.CharactersWithin(part.Text, part.Size, _limit - _x, part.Bold);
        const std::size_t bytes = BytesOf(part.Text, _x == 0 ? std::max(fitting, 1) : fitting);
        if (bytes == part.Text.size())
            return false;
        if (bytes > 0) {
            TextLayout::Run head = part;
            head.Text.resize(bytes);
            head.Area.Width = _fonts.Width(head.Text, head.Size, head.Bold);
            Append(std::move(head));
        }
        EndLine(part.Size);
        part.Text.erase(0, bytes);
        part.Area.Width = _fonts.Width(part.Text, part.Size, part.Bold);
        return true;
    }

    void Append(TextLayout::Run part)
    {
        _x += part.Area.Width;
        _line.push_back(std::move(part));
    }

    // The size counts for lines without letters.
    void EndLine(float size)
    {
        while (!_line.empty() && _line.back().Text == " " && _limit != TextLayout::Unlimited)
            _line.pop_back();

        Line line{_runs.size(), _runs.size(), 0};
        for (TextLayout::Run& run : _line) {
            if (line.End > line.First && AreAlike(_runs.back(), run)) {
                _runs.back().Text += run.Text;
                _runs.back().Area.Width = -1; // to be measured once it is whole
            } else {
                _runs.push_back(std::move(run));
            }
            line.End = _runs.size();
        }
        Place(line, size);
        _lines.push_back(line);
        _line.clear();
        _x = 0;
    }

    // All runs of a line stand on one baseline.
    void Place(Line& line, float size)
    {
        float ascent = 0, height = line.First == line.End ? _fonts.LineHeight(size) : 0;
        for (std::size_t i = line.First; i < line.End; i++) {
            ascent = std::max(ascent, _fonts.Ascent(_runs[i].Size));
            height = std::max(height, _fonts.LineHeight(_runs[i].Size));
        }
        const float baseline = _y - ascent;
        for (std::size_t i = line.First; i < line.End; i++) {
            TextLayout::Run& run = _runs[i];
            if (run.Area.Width < 0)
                run.Area.Width = _fonts.Width(run.Text, run.Size, run.Bold);
            run.Area.X = line.Width;
            run.Area.Height = run.Sprite ? run.Size * SpriteHeight : _fonts.LineHeight(run.Size);
            run.Area.Y =
                run.Sprite ? baseline - run.Size * SpriteDepth : baseline + _fonts.Ascent(run.Size) - run.Area.Height;
            line.Width += run.Area.Width;
        }
        _y -= height * _style.LineSpacing;
    }

    Fonts& _fonts;
    const TextStyle& _style;
    float _limit;
    float _x = 0;
    float _y = 0;
    float _wordWidth = 0;
    std::vector<TextLayout::Run> _word;
    std::vector<TextLayout::Run> _line;
    std::vector<TextLayout::Run> _runs;
    std::vector<Line> _lines;
};
} // namespace

TextLayout::TextLayout(Fonts& fonts, std::string_view text, const TextStyle& style, float width)
{
    LineSetter lines(fonts, style, std::max(width, 1.0f));
    for (const Run& run : ReadTags(fonts, text, style, _links))
        lines.Add(run);
    _runs = lines.Finish(_area, _lineCount);
}
