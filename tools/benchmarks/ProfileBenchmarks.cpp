#include "base/Files.h"
#include "data/ContentFolder.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"

#include <benchmark/benchmark.h>

#include <filesystem>

// A player who has collected for years: how long the game takes to open the profile, and how long an operation on it
// holds the frame up. Writing to the disk goes on beside it.
namespace
{
struct Player {
    Player()
    {
        Save.LoadOrCreate();
        Interface.SetupProfile();
    }

    static Data::QvDataLibrary& Library()
    {
        static const std::unique_ptr<Data::QvDataLibrary> library = [] {
            Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
            return Data::LoadLibrary(content);
        }();
        return *library;
    }

    void Pass(double seconds)
    {
        Time.StartFrame(seconds);
        Waits.BeginFrame();
        Waits.ResumeOthers();
    }

    Clock Time{Clock::Run::Stepped};
    FrameWaits Waits{Time};
    IProfileAnalytics Nobody;
    LocalSaveManager Save{Waits};
    LocalProfile Profile{Save.Data()};
    ProfileInterface Interface{Profile, Save, Library(), Nobody, Waits};
};

void FillProfile(int items)
{
    Files::SetPlayerFolder(std::filesystem::temp_directory_path() / "benchmark_profile");
    std::filesystem::remove_all(Files::PlayerFolder());
    Player player;
    std::vector<Data::ItemInstanceDataT> received;
    const ItemDefGenerator generator(Player::Library());
    for (int i = 0; i < items; ++i)
        received.push_back(
            generator.GenerateSpecificItem({.ALevel = 1 + i % 9, .MagicFind = 300}).ToItemInstanceData());
    player.Interface.HandleResponse({.X = Profile::XResponseT{.ItemsReceived = std::move(received)}}).Forget();
}

void OpenProfile(benchmark::State& state)
{
    FillProfile(static_cast<int>(state.range(0)));
    for (auto _ : state) {
        const auto player = std::make_unique<Player>();
        state.PauseTiming();
        state.counters["slugs"] = static_cast<double>(player->Profile.Inventory.AllSlugs().Count());
        state.ResumeTiming();
    }
}
BENCHMARK(OpenProfile)->Arg(50)->Arg(5000)->Unit(benchmark::kMillisecond);

void SellItem(benchmark::State& state)
{
    FillProfile(static_cast<int>(state.range(0)));
    Player player;
    for (auto _ : state) {
        const auto& slugs = player.Profile.Inventory.AllSlugs();
        const Task<ProfileInterface::Response> sale = player.Interface.SellItem(slugs[slugs.Count() / 2]->ItemDef, 5);
        player.Pass(0.02);
        state.PauseTiming();
        while (!sale.HasEnded()) // the disk
            player.Pass(0.02);
        state.ResumeTiming();
    }
}
BENCHMARK(SellItem)->Arg(50)->Arg(5000)->Iterations(40)->Unit(benchmark::kMillisecond);
} // namespace
