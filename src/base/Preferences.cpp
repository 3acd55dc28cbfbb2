#include "base/Preferences.h"

#include "base/Files.h"
#include "base/Json.h"

namespace
{
constexpr std::size_t GreatestLength = 1 << 20;
constexpr std::chrono::seconds PauseAfterFailure(5);

struct StoredInt {
    std::string Key;
    int Value = 0;
    using Fields = FieldsOf<&StoredInt::Key, &StoredInt::Value>;
};
struct StoredText {
    std::string Key;
    std::string Value;
    using Fields = FieldsOf<&StoredText::Key, &StoredText::Value>;
};
struct Stored {
    std::vector<StoredInt> Numbers;
    std::vector<StoredText> Texts;
    using Fields = FieldsOf<&Stored::Numbers, &Stored::Texts>;
};
} // namespace

Preferences::Preferences(std::string path) : _path(std::move(path))
{
    const auto text = Files::Read(_path);
    _mayWrite = text || text.Why() != Files::ReadProblem::Unreadable;
    if (!text)
        return;
    const Result<Stored> stored = ReadJson<Stored>(*text, GreatestLength);
    if (!stored) {
        Files::SetAside(_path);
        return;
    }
    for (const StoredInt& number : stored->Numbers)
        _values[number.Key] = number.Value;
    for (const StoredText& one : stored->Texts)
        _values[one.Key] = one.Value;
}

int Preferences::GetInt(const std::string& key, int otherwise) const
{
    const auto found = _values.find(key);
    const int* value = found == _values.end() ? nullptr : std::get_if<int>(&found->second);
    return value ? *value : otherwise;
}

std::string Preferences::GetText(const std::string& key, const std::string& otherwise) const
{
    const auto found = _values.find(key);
    const std::string* value = found == _values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return value ? *value : otherwise;
}

void Preferences::Change(const std::string& key, Value value)
{
    const auto [entry, isNew] = _values.try_emplace(key);
    if (!isNew && entry->second == value)
        return;
    entry->second = std::move(value);
    _changed = true;
}

void Preferences::Delete(const std::string& key)
{
    _changed |= _values.erase(key) > 0;
}

void Preferences::DeleteAll()
{
    _changed |= !_values.empty();
    _values.clear();
}

Preferences::~Preferences()
{
    if (_changed)
        Write();
}

void Preferences::Save()
{
    const auto now = std::chrono::steady_clock::now();
    if (!_changed || now < _nextTry)
        return;
    _changed = !Write();
    if (_changed)
        _nextTry = now + PauseAfterFailure;
}

bool Preferences::Write() const
{
    if (!_mayWrite)
        return true;
    Stored stored;
    for (const auto& [key, value] : _values) {
        if (const int* number = std::get_if<int>(&value))
            stored.Numbers.push_back({key, *number});
        else
            stored.Texts.push_back({key, std::get<std::string>(value)});
    }
    return Files::Write(_path, WriteJson(stored));
}
