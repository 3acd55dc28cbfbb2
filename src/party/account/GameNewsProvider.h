#pragma once
#include "engine/container/Injectable.h"
#include "online/services/ServiceRecords.h"
#include "reactive/Subject.h"

class IAuthService;

using GameNewsEntry = NewsEntry;

// What the hub's news window shows: nothing, until the online services have some.
class GameNewsProvider final : public Injectable
{
public:
    ~GameNewsProvider() override { _ended.Cancel(); }
    void Inject(Container& services) override; // asks once the player is signed in

    Observable<std::vector<GameNewsEntry>> NewsEntries() const { return _newsEntriesStream; } // the latest list first

private:
    Task<> AskForNews();

    IAuthService* _auth = nullptr;
    ReplaySubject<std::vector<GameNewsEntry>> _newsEntriesStream;
    CancelSource _ended;
};
