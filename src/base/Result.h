#pragma once
#include <optional>
#include <string>
#include <utility>

template <class Reason>
struct Refusal {
    Reason Why;
};
template <class Reason>
Refusal(Reason) -> Refusal<Reason>;
Refusal(const char*) -> Refusal<std::string>;

// What an operation on outside input gives: a value, or the reason why there is none.
template <class T, class Reason = std::string>
class Result
{
public:
    Result(T value) : _value(std::move(value)) {}
    template <class Given>
    Result(Refusal<Given> refusal) : _reason(std::move(refusal.Why))
    {
    }

    explicit operator bool() const { return _value.has_value(); }
    const T& operator*() const { return *_value; }
    const T* operator->() const { return &*_value; }
    T& operator*() { return *_value; }
    T* operator->() { return &*_value; }
    const Reason& Why() const { return _reason; }

private:
    std::optional<T> _value;
    Reason _reason{};
};
