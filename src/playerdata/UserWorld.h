#pragma once

#include "playerdata/BlackMarket.h"
#include "playerdata/ChapterInfo.h"
#include "playerdata/DailyReset.h"
#include "playerdata/LighthouseOrganization.h"
#include "playerdata/phone/Achievement.h"
#include "playerdata/phone/DailyQuest.h"
#include "playerdata/phone/LeaderBoard.h"
#include "playerdata/phone/QvComics.h"
#include "playerdata/phone/SocialNetwork.h"
#include "playerdata/phone/Wallet.h"
#include "tables/player/SmartPhoneDatabase.h"

namespace Dusktide {

// The world that the player's story takes place in. Its calendar moves by battles, not by the clock.
struct UserWorld {
    static Engine::DateTime FirstDay() { return *Engine::DateTime::From(2036, 6, 1); }

    float AlertValue = 0.1f;
    int64_t TotalHumanDeathCount = 0;
    Engine::DateTime DateTime = FirstDay();
    std::vector<ChapterInfo> ChapterInfos; // by chapter
    Dusktide::BlackMarket BlackMarket;
    Dusktide::LighthouseOrganization LighthouseOrganization;
    bool IsDrawIdeaCDEnd = true; // the idea machine can be played
    Dusktide::DailyReset DailyReset;

    // The phone's applications
    Dusktide::SocialNetwork SocialNetwork;
    Dusktide::DailyQuest DailyQuest;
    Dusktide::Achievement Achievement;
    Dusktide::LeaderBoard LeaderBoard;
    Dusktide::QvComics QvComics;
    Dusktide::Wallet Wallet;
    Dusktide::Credits Credits;
    Dusktide::Store Store;
    Dusktide::CloudSave CloudSave;
    Dusktide::BlindBox BlindBox;

    IApplicationData* ApplicationData(ApplicationType type); // null for None
    void UpdateApplicationData();                            // of all of them
    int NotificationCount();                                 // of all together

    int Night() const;                          // of the story, from 1
    void ModifyDateTime(Engine::TimeSpan span); // and what a new day brings

    // Levels for a limited time: those on the map age by a day, and up to `count` others come to free places.
    void HandleRefreshLimitLevel();
    void RefreshLimitLevel(int count);
    void RefreshChapterLimitLevel(int chapterIndex, const std::vector<int>& levelIds, int count);
    int RoomForLimitLevels(int chapterIndex, const std::vector<int>& levelIds) const; // how many could come now
};
REFLECT(UserWorld, AlertValue, TotalHumanDeathCount, DateTime, ChapterInfos, BlackMarket, LighthouseOrganization,
        IsDrawIdeaCDEnd, DailyReset, SocialNetwork, DailyQuest, Achievement, LeaderBoard, QvComics, Wallet, Credits,
        Store, CloudSave, BlindBox)

} // namespace Dusktide
