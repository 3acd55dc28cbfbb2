#pragma once
#include "engine/draw/PixelImage.h"
#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <mutex>
#include <thread>

// Draws large pictures beside the game, one after the other, so that no frame waits for them.
class PictureWorker
{
public:
    PictureWorker() = default;
    ~PictureWorker(); // what has not begun is left
    PictureWorker(const PictureWorker&) = delete;

    bool IsPatient = false; // the frame waits after all: each run then shows the same

    std::future<PixelImage> Draw(std::function<PixelImage()> draw); // touches nothing that changes

private:
    void Work();

    std::mutex _mutex; // of all below
    std::condition_variable _changed;
    std::deque<std::packaged_task<PixelImage()>> _waiting;
    bool _isEnding = false;
    std::thread _thread; // begins with the first picture
};
