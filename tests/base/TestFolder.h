#pragma once
#include "base/Files.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>

// The name of an empty folder, which no other test has, however many run on this machine. It goes with its owner.
struct TestFolder : std::string {
    TestFolder() : std::string(std::filesystem::temp_directory_path() / "test_XXXXXX")
    {
        if (::mkdtemp(data()) == nullptr)
            throw std::runtime_error("There can't be a folder " + *this);
    }
    ~TestFolder()
    {
        std::error_code left;
        std::filesystem::remove_all(c_str(), left);
    }
    TestFolder(const TestFolder&) = delete;
};

// One for somebody who has never played.
struct NewPlayerFolder final : TestFolder {
    NewPlayerFolder() { Files::SetPlayerFolder(*this); }
    ~NewPlayerFolder() { Files::SetPlayerFolder(_before); }

private:
    const std::string _before = Files::PlayerFolder();
};
