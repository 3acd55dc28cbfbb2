#pragma once
#include "hosting/state/IStore.h"

#include <deque>
#include <functional>

// Answers when the test says, in the order of the questions. Others may use the store behind it meanwhile.
class HeldStore final : public IStore
{
public:
    explicit HeldStore(IStore& store) : _store(store) {}

    void Answer(int most = 1'000'000)
    {
        for (; most > 0 && !_questions.empty(); --most) {
            const auto next = std::move(_questions.front());
            _questions.pop_front();
            next();
        }
    }

    Task<std::optional<std::string>> Get(const std::string& key) override { return Hold(&IStore::Get, key); }
    Task<std::vector<std::optional<std::string>>> GetAll(const std::vector<std::string>& keys) override
    {
        return Hold(&IStore::GetAll, keys);
    }
    Task<> Set(const std::string& key, const std::string& text, double seconds) override
    {
        return Hold(&IStore::Set, key, text, seconds);
    }
    Task<bool> SetIfFree(const std::string& key, const std::string& text, double seconds) override
    {
        return Hold(&IStore::SetIfFree, key, text, seconds);
    }
    Task<bool> Replace(const std::string& key, const std::string& old, const std::string& text) override
    {
        return Hold(&IStore::Replace, key, old, text);
    }
    Task<> Renew(const std::string& key, double seconds) override { return Hold(&IStore::Renew, key, seconds); }
    Task<> Remove(const std::string& key) override { return Hold(&IStore::Remove, key); }
    Task<> Enlist(const std::string& list, const std::string& id) override { return Hold(&IStore::Enlist, list, id); }
    Task<> Strike(const std::string& list, const std::string& id) override { return Hold(&IStore::Strike, list, id); }
    Task<std::vector<std::string>> Listed(const std::string& list, double withinSeconds) override
    {
        return Hold(&IStore::Listed, list, withinSeconds);
    }
    Task<> Place(const Lot& lot, const std::vector<std::string>& urns, double seconds) override
    {
        return Hold(&IStore::Place, lot, urns, seconds);
    }
    Task<std::vector<Lot>> Draw(const std::string& urn, std::size_t most) override
    {
        return Hold(&IStore::Draw, urn, most);
    }
    bool HasAnsweredFor(double seconds) const override { return _store.HasAnsweredFor(seconds); }

private:
    template <class T, class... Asked, class... Given>
    Task<T> Hold(Task<T> (IStore::*call)(Asked...), const Given&... given)
    {
        const TaskSource<T> source;
        _questions.push_back([this, source, call, given...] {
            const Task<T> answer = (_store.*call)(given...);
            if constexpr (std::is_void_v<T>)
                source.TryComplete();
            else
                source.TryComplete(answer.Value());
        });
        return source.Task();
    }

    IStore& _store;
    std::deque<std::function<void()>> _questions;
};
