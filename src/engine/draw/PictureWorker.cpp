#include "engine/draw/PictureWorker.h"

PictureWorker::~PictureWorker()
{
    {
        const std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _changed.notify_one();
    if (_thread.joinable())
        _thread.join();
}

std::future<PixelImage> PictureWorker::Draw(std::function<PixelImage()> draw)
{
    std::packaged_task<PixelImage()> task(std::move(draw));
    std::future<PixelImage> image = task.get_future();
    if (IsPatient) {
        task();
        return image;
    }
    {
        const std::lock_guard lock(_mutex);
        _waiting.push_back(std::move(task));
        if (!_thread.joinable())
            _thread = std::thread([this] { Work(); });
    }
    _changed.notify_one();
    return image;
}

void PictureWorker::Work()
{
    std::unique_lock lock(_mutex);
    while (true) {
        _changed.wait(lock, [this] { return _isEnding || !_waiting.empty(); });
        if (_isEnding)
            return;
        std::packaged_task<PixelImage()> task = std::move(_waiting.front());
        _waiting.pop_front();
        lock.unlock();
        task();
        lock.lock();
    }
}
