#pragma once
#include <chrono>
#include <map>
#include <string>
#include <variant>

// Small things that the game remembers on this device: whole numbers and texts by key.
class Preferences
{
public:
    explicit Preferences(std::string path);
    ~Preferences();
    Preferences(const Preferences&) = delete;
    Preferences& operator=(const Preferences&) = delete;

    int GetInt(const std::string& key, int otherwise = 0) const;
    std::string GetText(const std::string& key, const std::string& otherwise = "") const;
    bool Has(const std::string& key) const { return _values.contains(key); }
    void Set(const std::string& key, int value) { Change(key, value); }
    void Set(const std::string& key, std::string value) { Change(key, std::move(value)); }
    void Delete(const std::string& key);
    void DeleteAll();

    // Writes the file if something has changed. The loop does so at the end of each frame. What could not be written is
    // tried again some seconds later, and at the end.
    void Save();

private:
    using Value = std::variant<int, std::string>;
    void Change(const std::string& key, Value value);
    bool Write() const;

    std::string _path;
    std::map<std::string, Value> _values;
    bool _changed = false;
    bool _mayWrite = true; // not over a file that can't be read today
    std::chrono::steady_clock::time_point _nextTry;
};
