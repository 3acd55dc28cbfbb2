#pragma once
#include "data/Record.h"

#include <utility>

// The parts of a record may share their bytes. So a file of some kilobytes, made for it, unpacks to gigabytes: ask here
// before unpacking what comes from outside.
namespace Data
{
namespace Detail
{
class Room
{
public:
    explicit Room(std::size_t bytes) : _bytes(bytes) {}

    template <class T>
        requires std::is_arithmetic_v<T> || std::is_enum_v<T>
    bool Holds(T)
    {
        return true; // it takes its place in the form
    }
    bool Holds(const flatbuffers::String* text) { return !text || Take(text->size()); }

    template <class T>
    bool Holds(const flatbuffers::Vector<T>* list)
    {
        if (!list)
            return true;
        constexpr bool isOfNumbers = std::is_arithmetic_v<T> || std::is_enum_v<T>;
        if (!Take(list->size() * (isOfNumbers ? sizeof(T) : sizeof(std::string))))
            return false;
        if constexpr (!isOfNumbers)
            for (const auto element : *list)
                if (!Holds(element))
                    return false;
        return true;
    }

    template <class Table>
        requires requires { typename Table::Traits; }
    bool Holds(const Table* table)
    {
        if (!table)
            return true;
        return [&]<std::size_t... Field>(std::index_sequence<Field...>) {
            constexpr std::size_t greatestMember = 40;
            return Take(sizeof...(Field) * greatestMember) && (Holds(table->template get_field<Field>()) && ...);
        }(std::make_index_sequence<Table::Traits::fields_number>());
    }

private:
    bool Take(std::size_t bytes)
    {
        if (bytes > _bytes)
            return false;
        _bytes -= bytes;
        return true;
    }

    std::size_t _bytes;
};
} // namespace Detail

// Whether a checked record, unpacked, takes no more memory than that. It stops counting there. For tables without
// unions.
template <class Table>
bool UnpacksInto(std::size_t bytes, const Table& table)
{
    return Detail::Room(bytes).Holds(&table);
}
} // namespace Data
