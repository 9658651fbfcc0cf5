#pragma once

#include "engine/app/Window.h"
#include "game/BattleFrame.h"

#include <filesystem>

namespace Dusktide {
struct LevelDataConfig;
}

// Somebody who plays the whole game by touching the screen only: he reads and follows what he is shown, wins one level
// after the other, tries again where he loses, and buys and builds at home what he can pay.
class Journey {
public:
    // The player whose files are there goes on; an empty folder is a first start. Pictures are taken of all he does, if
    // they have a folder.
    Journey(const std::filesystem::path& player, Engine::Int2 pixels, std::filesystem::path pictures);
    ~Journey();

    bool WinsAtOnce = false; // for whoever wants to see the evenings only

    void StartBefore(int level); // all earlier ones won, and as strong as the campaign expects
    // Until nothing is left to do before this level. Prints what he owns before each. Throws when he is stuck.
    void PlayUntil(int level);

private:
    bool React();
    bool Live();
    bool Build();
    bool Open(const std::string& button, const std::string& window);
    bool BuyStrength();
    bool RaiseZombie();
    bool UseBuildings();
    void Travel(int level);
    void Fight();
    void Touch(const std::string& path);
    void Picture();
    void Print(int level);

    Engine::Window m_Window;
    Dusktide::BattleWorld m_Battle;
    std::filesystem::path m_Pictures;
    int m_Shots = 0, m_Printed = -1, m_Fought = -1, m_Tries = 0;
};
