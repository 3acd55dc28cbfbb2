#include "profile/saves/SaveWriter.h"

#include "base/Files.h"

SaveWriter::SaveWriter(std::string path) : _path(std::move(path)), _thread([this] { Run(); }) {}

SaveWriter::~SaveWriter()
{
    {
        const std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _changed.notify_all();
    _thread.join();
}

SaveWriter::Ticket SaveWriter::Write(std::string content)
{
    const std::lock_guard lock(_mutex);
    _content = std::move(content);
    _changed.notify_all();
    return ++_given;
}

bool SaveWriter::IsDone(Ticket ticket) const
{
    const std::lock_guard lock(_mutex);
    return _done >= ticket;
}

bool SaveWriter::Wait(Ticket ticket)
{
    std::unique_lock lock(_mutex);
    _changed.wait(lock, [&] { return _done >= ticket; });
    return _succeeded;
}

void SaveWriter::Run()
{
    std::unique_lock lock(_mutex);
    for (;;) {
        _changed.wait(lock, [this] { return _done < _given || _isEnding; });
        if (_done == _given)
            return;
        const Ticket ticket = _given;
        const std::string content = std::move(_content);
        lock.unlock();
        const bool succeeded = Files::Write(_path, content);
        lock.lock();
        _succeeded = succeeded;
        _done = ticket;
        _changed.notify_all();
    }
}
