#pragma once

#include <flatbuffers/flatbuffers.h>

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Reading records. The schema's generated views are read in place; what is here checks them once, keeps their
// bytes alive, and reads the parts that a record may lack.
//
//     Record<UnitAgentData> slug = library.SlugAgents.TryGet("unit_cat_infantry");
//     for (const UnitStatsData* stats : Each(slug->Stats()))
//         …
//     std::string name = Text(slug->Name());
namespace Data
{
using Bytes = std::string; // as files hold them

// A checked record. It keeps the bytes alive in which it and all its parts lie, so it may be kept and copied freely.
template <class T>
using Record = std::shared_ptr<const T>;

struct BadRecord : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The record in `bytes`, or none if they are cut short, foreign, or lack a required field.
template <class T>
Record<T> TryLoad(Bytes bytes)
{
    const auto owner = std::make_shared<const Bytes>(std::move(bytes));
    flatbuffers::Verifier verifier(reinterpret_cast<const std::uint8_t*>(owner->data()), owner->size());
    if (!verifier.VerifyBuffer<T>(nullptr))
        return nullptr;
    return Record<T>(owner, flatbuffers::GetRoot<T>(owner->data()));
}

// The same for a file of ours, which has to be sound: throws BadRecord, naming the file.
template <class T>
Record<T> Load(Bytes bytes, std::string_view file)
{
    if (Record<T> record = TryLoad<T>(std::move(bytes)))
        return record;
    throw BadRecord(std::string(file) +
                    ": not a sound record: cut short, of another kind, or lacking a required field");
}

inline Bytes BytesOf(const flatbuffers::FlatBufferBuilder& builder)
{
    return Bytes(reinterpret_cast<const char*>(builder.GetBufferPointer()), builder.GetSize());
}

// A record made in memory: ends what `builder` holds with `root`.
template <class T>
Record<T> Finish(flatbuffers::FlatBufferBuilder& builder, flatbuffers::Offset<T> root)
{
    builder.Finish(root);
    return Load<T>(BytesOf(builder), "in memory");
}

// A part of a record, to be kept beyond the call: it keeps the whole alive.
template <class Part, class Whole>
Record<Part> PartOf(const Record<Whole>& whole, const Part* part)
{
    return part ? Record<Part>(whole, part) : nullptr;
}

// Texts and lists may be absent; an absent one reads as an empty one.
inline std::string Text(const flatbuffers::String* text)
{
    return text ? text->str() : std::string();
}

template <class T>
int Len(const flatbuffers::Vector<T>* list)
{
    return list ? static_cast<int>(list->size()) : 0;
}

// The element, or none (0 in a list of numbers) beyond the list.
template <class T>
auto At(const flatbuffers::Vector<T>* list, int index) -> decltype(list->Get(0))
{
    if (index < 0 || index >= Len(list))
        return {};
    return list->Get(static_cast<flatbuffers::uoffset_t>(index));
}

template <class T>
class Elements
{
public:
    explicit Elements(const flatbuffers::Vector<T>* list) : _list(list) {}

    using Iterator = typename flatbuffers::Vector<T>::const_iterator;
    Iterator begin() const { return _list ? _list->begin() : Iterator(nullptr, 0); }
    Iterator end() const { return _list ? _list->end() : Iterator(nullptr, 0); }

private:
    const flatbuffers::Vector<T>* _list;
};

// Walks a list that may be absent.
template <class T>
Elements<T> Each(const flatbuffers::Vector<T>* list)
{
    return Elements<T>(list);
}
} // namespace Data
