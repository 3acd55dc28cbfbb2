#include "base/Log.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <deque>
#include <filesystem>
#include <memory>
#include <mutex>
#include <sys/file.h>
#include <tuple>
#include <unistd.h>

namespace
{
constexpr std::size_t KeptLines = 4096;
constexpr std::size_t MostFileBytes = 8 * 1024 * 1024; // then it begins anew: a peer may have us write without end

struct Journal {
    std::mutex Mutex; // sound and network threads write too
    std::deque<Log::Line> Lines;
    std::uint64_t Written = 0;
    std::unique_ptr<std::FILE, int (*)(std::FILE*)> File{nullptr, std::fclose};
    std::string FilePath;
    std::size_t FileBytes = 0;
    std::chrono::steady_clock::time_point Started = std::chrono::steady_clock::now();
};

constinit std::atomic<Log::Level> onConsole = Log::Level::Warning; // asked all the time: not in the journal

Journal& TheJournal()
{
    static Journal journal;
    return journal;
}

bool BeginFile(Journal& journal)
{
    journal.FileBytes = 0;
    journal.File.reset();
    journal.File.reset(std::fopen(journal.FilePath.c_str(), "ae"));
    if (!journal.File)
        return false;
    const int file = ::fileno(journal.File.get());
    if (::flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
        journal.File.reset();
    else
        std::ignore = ::ftruncate(file, 0);
    return journal.File != nullptr;
}

// How many bytes of a text's first letter, if it is not to be seen but to be obeyed: controls, what begins a line, and
// what turns the direction of reading.
std::size_t BytesOfControl(std::string_view text)
{
    const auto byte = [text](std::size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0; };
    if (byte(0) < 0x20 || byte(0) == 0x7F)
        return 1;
    if (byte(0) == 0xC2 && byte(1) >= 0x80 && byte(1) < 0xA0)
        return 2;
    const bool isMark = (byte(1) == 0x80 && byte(2) >= 0xA8 && byte(2) <= 0xAE) || // U+2028 to U+202E
                        (byte(1) == 0x81 && byte(2) >= 0xA6 && byte(2) <= 0xA9);   // U+2066 to U+2069
    return byte(0) == 0xE2 && isMark ? 3 : 0;
}

// Peers' names and words stand in some texts. None of them may pass for a line of ours, or tell the console what to do.
std::string Shown(std::string_view text)
{
    std::string shown;
    while (!text.empty()) {
        const std::size_t control = BytesOfControl(text);
        shown += control == 0 ? std::string(1, text[0]) : text[0] == '\n' ? "\n    " : " ";
        text.remove_prefix(std::max<std::size_t>(control, 1));
    }
    return shown;
}

void Write(Log::Level level, std::string_view text)
{
    static constexpr const char* Names[] = {"detail", "info", "warning", "error", "exception"};
    Journal& journal = TheJournal();
    const std::lock_guard lock(journal.Mutex);
    const char* name = Names[static_cast<int>(level)];
    const std::string shown = Shown(text);
    if (level >= onConsole)
        std::fprintf(stderr, "%s: %s\n", name, shown.c_str());
    if (journal.File) {
        const std::chrono::duration<double> passed = std::chrono::steady_clock::now() - journal.Started;
        std::fprintf(journal.File.get(), "%.3f %s: %s\n", passed.count(), name, shown.c_str());
        std::fflush(journal.File.get()); // what comes before a crash matters most
        journal.FileBytes += shown.size();
        if (journal.FileBytes > MostFileBytes) {
            std::rename(journal.FilePath.c_str(), (journal.FilePath + ".before").c_str());
            BeginFile(journal);
        }
    }
    journal.Lines.push_back({level, std::string(text)});
    ++journal.Written;
    if (journal.Lines.size() > KeptLines)
        journal.Lines.pop_front();
}
} // namespace

void Log::ShowOnConsole(Level level)
{
    onConsole = level;
}

bool Log::ShowsDetails()
{
    return onConsole == Level::Detail;
}

bool Log::WriteTo(const std::string& path)
{
    std::error_code ignored;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), ignored);
    Journal& journal = TheJournal();
    const std::lock_guard lock(journal.Mutex);
    journal.FilePath = path;
    return BeginFile(journal);
}

void Log::WriteDetail(std::string_view text)
{
    Write(Level::Detail, text);
}
void Log::Information(std::string_view text)
{
    Write(Level::Information, text);
}
void Log::Warning(std::string_view text)
{
    Write(Level::Warning, text);
}
void Log::Error(std::string_view text)
{
    Write(Level::Error, text);
}
void Log::Exception(const std::exception& exception)
{
    Write(Level::Exception, exception.what());
}

void Log::Exception(std::exception_ptr exception)
{
    try {
        if (exception)
            std::rethrow_exception(exception);
        Write(Level::Exception, "failed without a reason");
    } catch (const std::exception& known) {
        Exception(known);
    } catch (...) {
        Write(Level::Exception, "unknown exception");
    }
}

std::uint64_t Log::Position()
{
    Journal& journal = TheJournal();
    const std::lock_guard lock(journal.Mutex);
    return journal.Written;
}

std::vector<Log::Line> Log::Since(std::uint64_t position)
{
    Journal& journal = TheJournal();
    const std::lock_guard lock(journal.Mutex);
    const std::uint64_t first = journal.Written - journal.Lines.size();
    const std::uint64_t skipped = position > first ? position - first : 0;
    if (skipped >= journal.Lines.size())
        return {};
    return {journal.Lines.begin() + static_cast<std::ptrdiff_t>(skipped), journal.Lines.end()};
}
