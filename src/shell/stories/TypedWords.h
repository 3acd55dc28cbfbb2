#pragma once
#include <string>

class Text;

// Words that appear letter by letter, in places that they keep.
class TypedWords
{
public:
    void Begin(Text& label, std::string words);
    void Type(float letters); // so many more; what is left of one counts the next time
    void Finish();
    bool AreComplete() const { return _shown >= _words.size(); }

private:
    void Show() const;

    Text* _label = nullptr;
    std::string _words;
    std::size_t _shown = 0; // bytes
    float _letters = 0;
};
