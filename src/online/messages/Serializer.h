#pragma once
#include "base/Text.h"

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

// Values one behind the other, numbers little-endian; texts and lists begin with their length in 32 bits. A record says
// once, for both directions, what it consists of:
//
//     void NetworkSerialize(auto& serializer)
//     {
//         serializer(Number, Name);
//         serializer.Require(Number >= 0);
//     }
//
// Where the lengths of several lists stand before their items, Count and Items do the two halves.

template <class T>
concept PlainNumber = std::integral<T> || std::is_enum_v<T>;

class MessageWriter
{
public:
    template <class... Values>
    void operator()(const Values&... values)
    {
        (Write(values), ...);
    }
    void Require(bool) {}

    template <class T>
    void Count(const std::vector<T>& list, std::size_t /*leastBytesEach*/ = 1)
    {
        Write(static_cast<std::uint32_t>(list.size()));
    }
    template <class T>
    void Items(const std::vector<T>& list)
    {
        for (const T& item : list)
            Write(item);
    }

    const std::string& Bytes() const { return _bytes; }
    std::string Take() { return std::move(_bytes); }

private:
    template <PlainNumber T>
    void Write(const T& value)
    {
        const auto bits = static_cast<std::uint64_t>(value);
        for (std::size_t i = 0; i < sizeof(T); ++i)
            _bytes += static_cast<char>(bits >> (8 * i));
    }
    void Write(const std::string& text)
    {
        Write(static_cast<std::uint32_t>(text.size()));
        _bytes += text;
    }
    template <class T>
    void Write(const std::vector<T>& list)
    {
        Count(list);
        Items(list);
    }
    template <class T>
    void Write(const std::optional<T>& value)
    {
        Write(value.has_value());
        if (value)
            Write(*value);
    }
    template <class T>
    void Write(const T& record)
    {
        const_cast<T&>(record).NetworkSerialize(*this); // which changes nothing when it writes
    }

    std::string _bytes;
};

// Reads what somebody else sent. The first thing that does not fit stops it: nothing is read any more.
class MessageReader
{
public:
    explicit MessageReader(std::string_view bytes) : _left(bytes) {}

    template <class... Values>
    bool operator()(Values&... values)
    {
        (Read(values), ...);
        return _fits;
    }
    void Require(bool condition) { _fits = _fits && condition; }

    // Makes as many new items as are announced. Who knows how small an item can be refuses false numbers earlier.
    template <class T>
    void Count(std::vector<T>& list, std::size_t leastBytesEach = 1)
    {
        list.clear();
        std::uint32_t count = 0;
        Read(count);
        Require(count <= _left.size() / leastBytesEach);
        if (_fits)
            list.resize(count);
    }
    template <class T>
    void Items(std::vector<T>& list)
    {
        for (std::size_t i = 0; i < list.size() && _fits; ++i)
            Read(list[i]);
    }

    bool HasEnded() const { return _fits && _left.empty(); } // everything was understood, and nothing is left
    std::size_t BytesLeft() const { return _left.size(); }
    std::string_view Rest() { return std::exchange(_left, {}); }

private:
    template <PlainNumber T>
    void Read(T& value)
    {
        Require(_left.size() >= sizeof(T));
        if (!_fits)
            return;
        std::uint64_t bits = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            bits |= static_cast<std::uint64_t>(static_cast<unsigned char>(_left[i])) << (8 * i);
        if constexpr (std::same_as<T, bool>)
            Require(bits <= 1);
        value = static_cast<T>(bits);
        _left.remove_prefix(sizeof(T));
    }
    void Read(std::string& text)
    {
        std::uint32_t length = 0;
        Read(length);
        Require(length <= _left.size() && IsUtf8(_left.substr(0, length)));
        if (!_fits)
            return;
        text = _left.substr(0, length);
        _left.remove_prefix(length);
    }
    template <class T>
    void Read(std::vector<T>& list)
    {
        Count(list);
        Items(list);
    }
    template <class T>
    void Read(std::optional<T>& value)
    {
        bool isThere = false;
        Read(isThere);
        value.reset();
        if (isThere && _fits)
            Read(value.emplace());
    }
    template <class T>
    void Read(T& record)
    {
        if (_fits)
            record.NetworkSerialize(*this);
    }

    std::string_view _left;
    bool _fits = true;
};
