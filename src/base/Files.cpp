/*
 * Reads and replaces whole files through POSIX descriptors; listing and renaming aside go through
 * std::filesystem. Read tells a missing file or folder from one that can't be read. Write fills a
 * neighbouring file and renames it over the target, so that a reader doesn't meet half the
 * content. The player's folder is one string shared by the whole program, taken from the
 * environment at first use and replaceable afterwards.
 */
#include "base/Files.h"

#include "base/Log.h"
#include "base/Text.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fcntl.h>
#include <filesystem>
#include <sys/stat.h>
#include <unistd.h>

namespace
{
namespace fs = std::filesystem;

// Owns one descriptor and closes it at the end of its scope; copying is barred, as two owners
// would close it twice. After a failed open the descriptor is negative and errno still tells why.
class OpenFile
{
public:
    OpenFile(const std::string& path, int flags, mode_t access = 0644)
        : _descriptor(::open(path.c_str(), flags | O_CLOEXEC, access))
    {
    }
    OpenFile(const OpenFile&) = delete;
    ~OpenFile()
    {
        if (_descriptor >= 0)
            ::close(_descriptor);
    }

    bool IsOpen() const { return _descriptor >= 0; }
    bool ReadAll(std::string& content) const
    {
        struct stat status;
        // The size is only a hint: the loop below reads to the end even if the file grows or
        // reports a size of 0.
        if (::fstat(_descriptor, &status) == 0 && status.st_size > 0)
            content.reserve(static_cast<std::size_t>(status.st_size));
        char block[65536];
        for (;;) {
            const ssize_t count = ::read(_descriptor, block, sizeof block);
            if (count > 0)
                content.append(block, static_cast<std::size_t>(count));
            else if (count == 0)
                return true;
            else if (errno != EINTR)
                return false;
        }
    }
    bool WriteAll(std::string_view content) const
    {
        while (!content.empty()) {
            // The system may take only part of the content; the rest goes in the next round. A
            // call interrupted by a signal (EINTR) is repeated.
            const ssize_t count = ::write(_descriptor, content.data(), content.size());
            if (count >= 0)
                content.remove_prefix(static_cast<std::size_t>(count));
            else if (errno != EINTR)
                return false;
        }
        return true;
    }
    bool Sync() const { return ::fsync(_descriptor) == 0; }

private:
    int _descriptor;
};

std::optional<std::string> UsualPlayerFolder()
{
    if (const char* named = std::getenv("GAME_PLAYER_FOLDER"))
        return named;
    // An empty XDG_DATA_HOME counts as unset.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data)
        return std::string(data) + "/gorvald";
    if (const char* home = std::getenv("HOME"))
        return std::string(home) + "/.local/share/gorvald";
    return std::nullopt;
}

std::string& ThePlayerFolder()
{
    // The environment is asked once, at the first call; when it names nothing, the working
    // directory serves.
    static std::string folder = UsualPlayerFolder().value_or(".");
    return folder;
}
} // namespace

Result<std::string, Files::ReadProblem> Files::Read(const std::string& path)
{
    const OpenFile file(path, O_RDONLY);
    // With these three errors there is no such file. The parent folder then decides which of the
    // two is missing; other failures, such as denied access, count as unreadable.
    if (!file.IsOpen() && (errno == ENOENT || errno == ENOTDIR || errno == ENAMETOOLONG)) {
        std::error_code ignored;
        const fs::path folder = fs::path(path).parent_path();
        const bool hasFolder = folder.empty() || fs::is_directory(folder, ignored);
        return Refusal(hasFolder ? ReadProblem::FileMissing : ReadProblem::FolderMissing);
    }
    std::string content;
    if (!file.IsOpen() || !file.ReadAll(content))
        return Refusal(ReadProblem::Unreadable);
    return content;
}

bool Files::Write(const std::string& path, std::string_view content, Readers readers)
{
    const std::string folder = fs::path(path).parent_path().string();
    const std::string beside = path + ".new";
    std::error_code error;
    if (!folder.empty())
        fs::create_directories(folder, error);

    // Set within a block of its own, so that the file is closed before it is renamed or removed.
    bool written = false;
    {
        fs::remove(beside, error); // one that is left over could be open to everybody, or to somebody else alone
        const OpenFile file(beside, O_WRONLY | O_CREAT | O_TRUNC, readers == Readers::OwnerOnly ? 0600 : 0644);
        // Synced before the rename: otherwise a power cut could leave the final name on content
        // that never reached the disk.
        written = file.IsOpen() && file.WriteAll(content) && file.Sync();
    }
    if (!written || std::rename(beside.c_str(), path.c_str()) != 0) {
        Log::Error(Format("Failed to write {0}: {1}", path, std::strerror(errno)));
        fs::remove(beside, error);
        return false;
    }
    // The new name lasts only when the folder has reached the disk, too.
    if (const OpenFile parent(folder.empty() ? "." : folder, O_RDONLY | O_DIRECTORY); parent.IsOpen())
        parent.Sync();
    return true;
}

std::string Files::FreeNameBeside(const std::string& path, const std::string& why)
{
    const std::string first = path + "." + why;
    std::string free = first;
    std::error_code error;
    // For "save" and "unreadable" it tries "save.unreadable", then "save.unreadable2",
    // "save.unreadable3" and so on. The name is not reserved, only free at this moment.
    for (int number = 2; fs::exists(free, error); ++number)
        free = first + std::to_string(number);
    return free;
}

std::string Files::SetAside(const std::string& path)
{
    const std::string free = FreeNameBeside(path, "unreadable");
    std::error_code error;
    fs::rename(path, free, error);
    if (error) {
        Log::Error(Format("{0} can't be used, nor set aside: {1}", path, error.message()));
        return "";
    }
    Log::Warning(Format("{0} can't be used; it is kept as {1}", path, free));
    return free;
}

std::vector<std::string> Files::List(const std::string& folder)
{
    std::vector<std::string> names;
    std::error_code error;
    // Moves on with increment(error), since ++ would throw. An error ends the listing with the
    // names found so far.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
        std::error_code ignored;
        if (entry->is_regular_file(ignored))
            names.push_back(entry->path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

bool Files::IsPlayerFolderKnown()
{
    // Looks at the environment alone; a folder given to SetPlayerFolder does not count here.
    return UsualPlayerFolder().has_value();
}

const std::string& Files::PlayerFolder()
{
    return ThePlayerFolder();
}
void Files::SetPlayerFolder(std::string folder)
{
    ThePlayerFolder() = std::move(folder);
}
