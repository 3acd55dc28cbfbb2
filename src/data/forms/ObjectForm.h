#pragma once
#include "data/Record.h"

#include <optional>
#include <tuple>

// Object forms: records that can be changed, written to bytes and read back. A form names its table and lists its
// members in the order of the table's fields:
//
//     struct CrownChestProgressDataT {
//         using Table = CrownChestProgressData;
//         std::int32_t Count = 0;
//         …
//         static auto Fields(auto& form) { return std::tie(form.Count, form.Max, form.MagicFind); }
//     };
//
// An `std::optional` member may be absent; a required text, list or form is a plain member and always written.
namespace Data
{
template <class T>
concept ObjectForm = requires { typename T::Table; };

// Writes the form into `builder`, its parts first.
template <ObjectForm Form>
flatbuffers::Offset<typename Form::Table> Pack(flatbuffers::FlatBufferBuilder& builder, const Form& form);

// Lists that the table lacks come back as empty ones; texts and nested forms stay absent.
template <ObjectForm Form>
Form UnPack(const typename Form::Table& table);

template <ObjectForm Form>
Bytes SerializeToBinary(const Form& form)
{
    constexpr std::size_t firstCapacity = 65536;
    flatbuffers::FlatBufferBuilder builder(firstCapacity);
    builder.Finish(Pack(builder, form));
    return BytesOf(builder);
}

// None if the bytes are cut short, foreign, or lack a required field.
template <ObjectForm Form>
std::optional<Form> DeserializeFromBinary(Bytes bytes)
{
    const auto table = TryLoad<typename Form::Table>(std::move(bytes));
    return table ? std::optional<Form>(UnPack<Form>(*table)) : std::nullopt;
}

// A record made from its object form, for whoever reads records.
template <ObjectForm Form>
Record<typename Form::Table> ToRecord(const Form& form)
{
    return Load<typename Form::Table>(SerializeToBinary(form), "in memory");
}

namespace Detail
{
using Builder = flatbuffers::FlatBufferBuilder;

template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T>
T PackValue(Builder&, T value)
{
    return value;
}

inline auto PackValue(Builder& builder, const std::string& text)
{
    return builder.CreateString(text);
}

template <ObjectForm Form>
auto PackValue(Builder& builder, const Form& form)
{
    return Pack(builder, form);
}

template <class T>
auto PackValue(Builder& builder, const std::vector<T>& list)
{
    if constexpr (std::is_arithmetic_v<T>) {
        return builder.CreateVector(list);
    } else {
        std::vector<decltype(PackValue(builder, list[0]))> offsets;
        for (const T& element : list)
            offsets.push_back(PackValue(builder, element));
        return builder.CreateVector(offsets);
    }
}

template <class T>
auto PackValue(Builder& builder, const std::optional<T>& value)
{
    return value ? PackValue(builder, *value) : decltype(PackValue(builder, *value))();
}

template <class T>
void UnPackValue(T stored, T& value)
{
    value = stored;
}

inline void UnPackValue(const flatbuffers::String* stored, std::string& value)
{
    value = Text(stored);
}

template <ObjectForm Form>
void UnPackValue(const typename Form::Table* stored, Form& value)
{
    value = UnPack<Form>(*stored);
}

template <class Stored, class T>
void UnPackValue(const flatbuffers::Vector<Stored>* stored, std::vector<T>& value)
{
    for (const auto element : Each(stored))
        UnPackValue(element, value.emplace_back());
}

template <class Stored, class T>
void UnPackValue(const Stored* stored, std::optional<T>& value)
{
    constexpr bool isList = requires { typename T::value_type; } && !std::is_same_v<T, std::string>;
    if (stored || isList)
        UnPackValue(stored, value.emplace());
}
} // namespace Detail

template <ObjectForm Form>
flatbuffers::Offset<typename Form::Table> Pack(flatbuffers::FlatBufferBuilder& builder, const Form& form)
{
    return std::apply(
        [&builder](const auto&... members) {
            // The braces keep the order: a table can't be begun before its parts are written.
            const std::tuple values{Detail::PackValue(builder, members)...};
            return std::apply([&builder](auto... packed) { return Form::Table::Traits::Create(builder, packed...); },
                              values);
        },
        Form::Fields(form));
}

template <ObjectForm Form>
Form UnPack(const typename Form::Table& table)
{
    Form form;
    const auto members = Form::Fields(form);
    constexpr std::size_t count = std::tuple_size_v<decltype(members)>;
    static_assert(count == Form::Table::Traits::fields_number, "A form lists every field of its table.");
    if constexpr (count > 0)
        [&]<std::size_t... Index>(std::index_sequence<Index...>) {
            (Detail::UnPackValue(table.template get_field<Index>(), std::get<Index>(members)), ...);
        }(std::make_index_sequence<count>());
    return form;
}
} // namespace Data
