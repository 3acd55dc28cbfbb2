#pragma once
#include <string_view>
#include <tuple>
#include <type_traits>

// What a plain record consists of, said once inside it. JSON and the editor's widgets are made from this.
//
//     struct Waypoint : MapObject {
//         std::string PositionId;
//         using Fields = FieldsAfter<MapObject, &Waypoint::PositionId>;
//     };
//
// A record without a base says `FieldsOf<&Record::A, &Record::B>`; `Hidden(&Record::A)` keeps a field out of the
// editor. The names are those of the members: files and messages hold them, so renaming a member changes the format.
template <class Member>
struct Hidden {
    explicit constexpr Hidden(Member member) : Pointer(member) {}
    Member Pointer;
};

template <class Base, auto... Members>
struct FieldsAfter {
    using BaseRecord = Base;

    // Calls visit(name, value, isHidden) for the record's own fields in their order.
    template <class Record, class Visitor>
    static void VisitOwn(Record& record, Visitor&& visit);
    // The same for the fields of its bases, then its own.
    template <class Record, class Visitor>
    static void VisitAll(Record& record, Visitor&& visit);
};

template <auto... Members>
using FieldsOf = FieldsAfter<void, Members...>;

template <class T>
concept PlainRecord = requires { typename T::Fields::BaseRecord; };

// ---------------------------------------------------------------- how it works

template <auto Member>
struct FieldDescription {
    static constexpr auto Pointer = Member;
    static constexpr bool IsHidden = false;
};
template <class Pointer_, Hidden<Pointer_> Member>
struct FieldDescription<Member> {
    static constexpr auto Pointer = Member.Pointer;
    static constexpr bool IsHidden = true;
};

// The compiler writes "… [Member = &Space::Record::Name]".
template <auto Member>
constexpr std::string_view MemberName()
{
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(text.find("Member = "));
    text = text.substr(0, text.find_first_of(";]"));
    return text.substr(text.rfind(':') + 1);
}

template <class Base, auto... Members>
template <class Record, class Visitor>
void FieldsAfter<Base, Members...>::VisitOwn(Record& record, Visitor&& visit)
{
    (visit(MemberName<FieldDescription<Members>::Pointer>(), record.*FieldDescription<Members>::Pointer,
           FieldDescription<Members>::IsHidden),
     ...);
}

template <class Base, auto... Members>
template <class Record, class Visitor>
void FieldsAfter<Base, Members...>::VisitAll(Record& record, Visitor&& visit)
{
    if constexpr (!std::is_void_v<Base>)
        Base::Fields::VisitAll(record, visit);
    VisitOwn(record, visit);
}
