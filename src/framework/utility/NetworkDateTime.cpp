/*
 * Asks the logic server for its time and passes on either that or the device's clock. The routine
 * waits for the request to end, checks the answer and then calls back once, on success and on
 * failure alike.
 */
#include "framework/utility/NetworkDateTime.h"

#include "engine/net/Http.h"
#include "framework/build/BuildConfiguration.h"
#include "framework/debug/Log.h"

#include <charconv>

namespace KorvaneFramework::Runtime::Utility {

using Engine::DateTime;

Engine::Routine NetworkDateTime::Get(std::function<void(bool, DateTime)> callBack) {
    const Engine::HttpRequest request = Engine::Http::Get(BuildConfiguration::Instance().LogicDomain + "/serverTime");
    co_await Engine::Ended(request);

    const Engine::HttpReply& reply = request.Result();
    const char* const end = reply.Body.data() + reply.Body.size();
    int64_t seconds = 0; // since 1970
    const auto [read, error] = std::from_chars(reply.Body.data(), end, seconds);
    constexpr int64_t year10000 = 253'402'300'800; // what comes after it counts something else, such as milliseconds
    // The number must fill the whole body: "12\n" leaves read before end and is refused, as is an
    // empty answer.
    const bool isTime = !reply.Failed() && error == std::errc() && read == end && seconds >= 0 && seconds < year10000;
    if (isTime) {
        // Beginning at 8 o'clock brings the shift to UTC+8, so 0 seconds become 08:00 on 1 January
        // 1970.
        callBack(true, *DateTime::From(1970, 1, 1, 8) + Engine::TimeSpan::Seconds(static_cast<double>(seconds)));
        co_return;
    }
    Log::Error("The server doesn't tell its time: {0}", reply.Failed() ? reply.Error : "its answer is no time");
    callBack(false, DateTime::Now());
}

} // namespace KorvaneFramework::Runtime::Utility
