#pragma once
#include <atomic>
#include <cstdint>
#include <cstdlib>
#include <new>

// Counts how often the program makes memory. One file of a program may include this. To find the place that makes it,
// stop a debugger in `operator new`.
inline std::atomic<std::int64_t> MemoryMade = 0;

void* operator new(std::size_t size)
{
    ++MemoryMade;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}
