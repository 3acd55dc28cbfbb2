#pragma once
#include "reactive/Observable.h"

// The subscribers of a subject, and how it ended.
template <class T>
class SubjectState : public StreamSource<T>
{
public:
    void Attach(const Ref<Subscriber<T>>& subscriber) override
    {
        if (_ended)
            subscriber->End(_error);
        else
            _subscribers.Add(subscriber);
    }

    void Publish(const T& value)
    {
        if (!CanPublish())
            return;
        const Ref<SubjectState> alive(this);
        _subscribers.ForEach(
            [&value](SubscriberBase& subscriber) { static_cast<Subscriber<T>&>(subscriber).Deliver(value); });
    }
    void End(std::exception_ptr error)
    {
        if (std::exchange(_ended, true))
            return;
        _error = error;
        const Ref<SubjectState> alive(this);
        _subscribers.ForEach(
            [&error](SubscriberBase& subscriber) { static_cast<Subscriber<T>&>(subscriber).End(error); });
    }
    void Dispose()
    {
        const Ref<SubjectState> alive(this);
        _ended = _disposed = true;
        _subscribers.DisposeAll();
    }
    bool HasSubscribers() const { return !_subscribers.IsEmpty(); }

protected:
    bool CanPublish() const
    {
        if (_disposed)
            throw std::logic_error("A disposed stream can't publish.");
        return !_ended;
    }

    SubscriberList _subscribers;
    bool _ended = false;
    bool _disposed = false;

private:
    std::exception_ptr _error;
};

// Also keeps the last value for those who come later.
template <class T>
class KeepingSubjectState final : public SubjectState<T>
{
public:
    void Attach(const Ref<Subscriber<T>>& subscriber) override
    {
        // In the list first: the handler may publish already.
        const Ref<KeepingSubjectState> alive(this);
        const bool ended = this->_ended;
        if (!ended)
            this->_subscribers.Add(subscriber);
        if (Last && !this->_disposed)
            subscriber->Next(T(*Last));
        if (ended)
            SubjectState<T>::Attach(subscriber);
    }
    void Publish(const T& value)
    {
        if (!this->CanPublish())
            return;
        Last = value;
        SubjectState<T>::Publish(value);
    }
    // If a handler publishes anew, who has not heard this value hears only the new one.
    void PublishNewest(const T& value)
    {
        Last = value;
        if (!this->CanPublish())
            return;
        const Ref<KeepingSubjectState> alive(this);
        const std::uint64_t version = ++_version;
        this->_subscribers.ForEach([&](SubscriberBase& subscriber) {
            if (_version == version)
                static_cast<Subscriber<T>&>(subscriber).Deliver(value);
        });
    }

    std::optional<T> Last;

private:
    std::uint64_t _version = 0;
};

// A stream that its owner publishes on. Everybody else gets it as an Observable. It ends silently with its owner.
template <class T>
class Subject : public Observable<T>
{
public:
    Subject() : Subject(MakeRef<SubjectState<T>>()) {}
    Subject(Subject&&) = default;
    Subject& operator=(Subject&& other) noexcept
    {
        std::swap(this->_source, other._source);
        return *this;
    }
    ~Subject()
    {
        if (this->_source)
            State().Dispose();
    }

    void Publish(const T& value = {}) const { State().Publish(value); }
    void Complete() const { State().End({}); }
    void Fail(std::exception_ptr error) const { State().End(std::move(error)); }
    // Lets go of all subscribers. Publishing is an error from now on.
    void Dispose() const { State().Dispose(); }
    bool HasSubscribers() const { return State().HasSubscribers(); }

protected:
    explicit Subject(Ref<SubjectState<T>> state) : Observable<T>(Ref<StreamSource<T>>(state)) {}
    SubjectState<T>& State() const { return static_cast<SubjectState<T>&>(*this->_source); }
};

// New subscribers get the last value first, if there was one.
template <class T>
class ReplaySubject : public Subject<T>
{
public:
    ReplaySubject() : Subject<T>(MakeRef<KeepingSubjectState<T>>()) {}

    void Publish(const T& value = {}) const { State().Publish(value); }

protected:
    KeepingSubjectState<T>& State() const { return static_cast<KeepingSubjectState<T>&>(*this->_source); }
};

// Always has a value, which new subscribers get first.
template <class T>
class BehaviorSubject : public ReplaySubject<T>
{
public:
    explicit BehaviorSubject(T first = {}) { this->State().Last = std::move(first); }

    const T& Value() const { return *this->State().Last; }
};
