/*
 * Turns the entries of a folder's catalogue into texts, pictures and sounds, and keeps each by its
 * address so that later requests share it. Get looks an asset up or reads it at once; Load queues
 * the same lookup, which FinishLoads runs later within a time limit. Both go through Find, which
 * picks the map for the type and calls the matching Read.
 */
#include "engine/assets/Assets.h"
#include "base/Files.h"
#include "base/Log.h"
#include <cstdlib>
#include <stdexcept>

namespace
{
// <svg … data-border="32"> keeps 32 pixels at each edge unstretched; a second number is for the upper and lower ones.
PictureBorder ReadBorder(const std::string& svg)
{
    constexpr std::string_view mark = "data-border=\"";
    std::size_t at = svg.find(mark);
    // A mark behind the first '>' lies outside the first tag and does not count.
    if (at == std::string::npos || at > svg.find('>'))
        return {};
    char* end = nullptr;
    float sides = std::strtof(svg.c_str() + at + mark.size(), &end);
    // "32 8" gives 32, 32, 8, 8, while "32" alone stops at the quote and gives 32 four times.
    float others = *end == ' ' ? std::strtof(end, nullptr) : sides;
    return {sides, sides, others, others};
}
} // namespace

Assets::Assets(std::string contentFolder) : _folder(std::move(contentFolder))
{
    auto text = Files::Read(_folder + "/" + Catalogue::FileName);
    std::optional<Catalogue> catalogue = text ? Catalogue::Read(*text) : std::nullopt;
    if (!catalogue)
        throw std::runtime_error("no content in " + _folder);
    _catalogue = std::move(*catalogue);
}

bool Assets::IsSafe(std::string_view address)
{
    return !address.starts_with('/') && address.find("..") == std::string_view::npos;
}

std::string Assets::ReadFile(const Catalogue::Entry& entry) const
{
    auto content = Files::Read(_folder + "/" + entry.File);
    if (!content)
        throw std::runtime_error("cannot read " + entry.File);
    return std::move(*content);
}

template <>
std::shared_ptr<const std::string> Assets::Read(const Catalogue::Entry& entry)
{
    return std::make_shared<const std::string>(ReadFile(entry));
}

template <>
std::shared_ptr<const AudioClip> Assets::Read(const Catalogue::Entry& entry)
{
    return std::make_shared<const AudioClip>(AudioClip::FromFile(ReadFile(entry)));
}

// The masks for its owner's colours are pictures of the same address with "_team" or "_player" behind it.
template <>
std::shared_ptr<const Picture> Assets::Read(const Catalogue::Entry& entry)
{
    std::string svg = ReadFile(entry);
    PictureDetails details{ReadBorder(svg), nullptr, nullptr};
    // Find instead of Get, because a picture without masks is usual and needs no line in the log.
    // A mask is read in the same way and looks for masks of its own, until the catalogue has no
    // such address.
    details.TeamMask = Find<Picture>(entry.Address + "_team");
    details.PlayerMask = Find<Picture>(entry.Address + "_player");
    return Picture::FromSvg(std::move(svg), {float(entry.Width), float(entry.Height)}, std::move(details));
}

template <class T>
std::shared_ptr<const T> Assets::Find(std::string_view address)
{
    auto& loaded = std::get<Loaded<T>>(_loaded);
    auto found = loaded.find(address);
    if (found != loaded.end())
        return found->second;
    const Catalogue::Entry* entry = _catalogue.Find(address);
    if (!entry || !IsSafe(address))
        return nullptr;
    try {
        std::shared_ptr<const T> asset = Read<T>(*entry);
        // Stored only after a successful read, so a failed one is tried again at the next request.
        loaded.emplace(address, asset);
        return asset;
    } catch (const std::exception& problem) {
        // A failing mask names both addresses: "Asset x: Asset x_team: cannot read ...".
        throw std::runtime_error("Asset " + entry->Address + ": " + problem.what());
    }
}

template <class T>
std::shared_ptr<const T> Assets::Get(std::string_view address)
{
    std::shared_ptr<const T> asset = Find<T>(address);
    if (!asset)
        Log::Error("There is no asset " + std::string(address) + ".");
    return asset;
}

template <class T>
Task<std::shared_ptr<const T>> Assets::Load(std::string address, CancelToken token)
{
    TaskSource<std::shared_ptr<const T>> source;
    _waiting.emplace_back([this, source, address = std::move(address), token] {
        if (token.IsCancelled())
            return;
        std::shared_ptr<const T> asset;
        try {
            asset = Find<T>(address);
        } catch (...) {
            // The failure goes to the task that waits for this asset; thrown from here it would
            // leave FinishLoads instead.
            source.TryFail(std::current_exception());
            return;
        }
        source.TryComplete(std::move(asset));
    });
    return Wait(source.Task(), token);
}

void Assets::Release(std::string_view address)
{
    std::apply(
        [address](auto&... loaded) {
            // One address may have been loaded as several types, so each map is searched.
            auto forget = [address](auto& assets) {
                auto found = assets.find(address);
                if (found != assets.end())
                    assets.erase(found);
            };
            (forget(loaded), ...);
        },
        _loaded);
}

void Assets::FinishLoads(const Clock& clock, double seconds, const std::function<bool()>& mayGoOn)
{
    const double end = clock.RealTime() + seconds;
    while (!_waiting.empty() && mayGoOn()) {
        // Taken out of the queue before it runs, since the load may lead to new entries or to
        // CancelLoads.
        std::function<void()> load = std::move(_waiting.front());
        _waiting.pop_front();
        load();
        // Checked after the load, so one gets done even with 0 seconds, if mayGoOn agrees.
        if (clock.RealTime() >= end)
            return;
    }
}

void Assets::CancelLoads()
{
    // The queue is emptied before its entries are destroyed, so whatever that sets off can add to
    // it; the loop goes on until nothing new has come.
    while (!_waiting.empty())
        std::exchange(_waiting, {}).clear();
}

// The templates are defined here, so other files can link only to the types listed.
template std::shared_ptr<const std::string> Assets::Get(std::string_view);
template std::shared_ptr<const Picture> Assets::Get(std::string_view);
template std::shared_ptr<const AudioClip> Assets::Get(std::string_view);
template Task<std::shared_ptr<const std::string>> Assets::Load(std::string, CancelToken);
template Task<std::shared_ptr<const Picture>> Assets::Load(std::string, CancelToken);
template Task<std::shared_ptr<const AudioClip>> Assets::Load(std::string, CancelToken);
