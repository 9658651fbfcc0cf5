/*
 * Checks the exact lines written by the log and by the event recorder built on it. Each test
 * captures lines in a LogLines object and compares the whole list, so a surplus line fails as well
 * as a wrong one. Event lines are a name followed by values, with commas between them.
 */
#include "framework/debug/Log.h"

#include "framework/LogLines.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/LogPoint.h"

#include <gtest/gtest.h>

using Dusktide::LogPoint;
using KorvaneFramework::Log;
using namespace KorvaneFramework::Runtime;

TEST(Log, FillsInValuesButNeverReadsATextAsAFormat) {
    const Engine::LogLines log;
    Log::Debug("abc");
    // An inserted value isn't filled in again, so the "{0}" passed as a value stays as it is.
    Log::Info("{0} of {1}", 3, "{0}");
    Log::Error("100{0}");
    EXPECT_EQ(log, (std::vector<std::string>{"<color=#463728>abc</color>", "3 of {0}", "100{0}"}));
}

TEST(LogPoint, WritesEventsAsValuesBetweenCommas) {
    const BuildConfiguration build = BuildConfiguration::Instance();
    const Engine::LogLines log;
    // Without values there is no trailing comma.
    LogPoint::RecordActivateLog({});
    // The comma inside "Ann,B" becomes a space, since it would otherwise split one value into two.
    LogPoint::RecordLoginLog({" ", "368", "Ann,B"});
    BuildConfiguration::SetInstance({.MarketPlatform = MarketPlatform::Vivo});
    LogPoint::PlayerId = [] { return "P7"; };
    // The recorder puts five fields of its own before the "2" passed here.
    LogPoint::RecordAdsLog({"2"});
    BuildConfiguration::SetInstance(build);
    LogPoint::PlayerId = {};
    EXPECT_EQ(log, (std::vector<std::string>{"日志发送：activate", "日志发送：login, ,368,Ann B",
                                             "日志发送：adversee, ,368,d8db410ef244, , ,2"}));
}

TEST(LogPoint, KnowsEveryEventByItsName) {
    const std::pair<void (*)(const LogPoint::Values&), std::string> events[] = {
        {LogPoint::RecordRegisterLog, "register"},   {LogPoint::RecordLogOutLog, "logout"},
        {LogPoint::RecordRoleBuildLog, "rolebuild"}, {LogPoint::RecordLevelUpLog, "levelup"},
        {LogPoint::RecordAcquireLog, "acquire"},     {LogPoint::RecordMoneyCostLog, "moneycost"},
        {LogPoint::RecordOnlineLog, "online"},       {LogPoint::RecordLoadSourceLog, "loadsource"},
        {LogPoint::RecordAwakenSdkLog, "regispage"}, {LogPoint::RecordChooseLog, "choosez"},
        {LogPoint::RecordRolePageLog, "rolepage"}};
    for (const auto& [record, name] : events) {
        // A new capture in each pass holds the line of one event only.
        const Engine::LogLines log;
        record({"7"});
        EXPECT_EQ(log, std::vector<std::string>{"日志发送：" + name + ",7"});
    }
}
