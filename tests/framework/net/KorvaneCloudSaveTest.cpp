/*
 * Runs the cloud save client against a local server that plays two parts: the service that answers
 * questions, and the store whose address it hands out. A transfer first asks the service with a
 * signed POST, then gets or puts the bytes at the returned address. Each test sets the service's
 * reply and reads the outcome from a string to which the callbacks append. Nothing may be reported
 * before the main thread runs.
 */
#include "framework/net/KorvaneCloudSave.h"

#include "engine/app/MainThread.h"
#include "engine/net/LoopbackServer.h"
#include "framework/PlayerFolder.h"
#include "framework/utility/MD5.h"
#include "framework/utility/Platform.h"

#include <gtest/gtest.h>

namespace Korvane::CloudSave::Runtime {
namespace {

using Engine::LoopbackServer;

struct CloudSaveTest : testing::Test {
    std::string Reply;   // of the service; {store} stands for an address that works
    std::string Request; // the last one that the service got
    std::string Stored = "old save";
    LoopbackServer Server{[this](const std::string& request) {
        if (request.starts_with("GET /store")) return LoopbackServer::Ok(Stored);
        if (request.starts_with("PUT /store")) {
            // The body begins after the blank line, whose four characters are skipped.
            Stored = request.substr(request.find("\r\n\r\n") + 4);
            return LoopbackServer::Ok("");
        }
        // Requests to the store returned above, so this keeps only questions to the service.
        Request = request;
        std::string reply = Reply;
        // The address is known only once the server runs, so it is filled in at reply time; 7 is
        // the length of "{store}".
        if (const size_t store = reply.find("{store}"); store != reply.npos)
            reply.replace(store, 7, Server.Address("/store"));
        // A reply that starts with HTTP goes out as written, which lets a test choose the status.
        return reply.starts_with("HTTP") ? reply : LoopbackServer::Ok(reply);
    }};
    // Declared after the server, whose address it needs. The three keys are those for upload,
    // download and deletion.
    const KorvaneCloudSave Client{Server.Address(), "Dusktide", {"up", "down", "delete"}};
    std::string Outcome;

    // Runs one operation to its end. A transfer needs up to two requests, and the third round
    // would reveal a late second callback. Outcomes are appended, so a double report reads
    // "savedsaved" and fails the comparison.
    std::string OutcomeOf(const std::function<void()>& ask) {
        Outcome.clear();
        ask();
        EXPECT_EQ(Outcome, "");
        for (int i = 0; i < 3; ++i) {
            Engine::MainThread::WaitForExpected();
            Engine::MainThread::Run();
        }
        return Outcome;
    }
    std::string Upload(const std::filesystem::path& file) {
        return OutcomeOf([&] {
            Client.CloudSaveUpload("P1", file, nullptr, {[&] { Outcome += "saved"; }, [&] { Outcome += "failed"; }});
        });
    }
    std::string Download() {
        return OutcomeOf([&] {
            Client.CloudSaveDownload(
                "P1", nullptr,
                {[&](const std::string& bytes) { Outcome += "got '" + bytes + "'"; }, [&] { Outcome += "failed"; }});
        });
    }
};

TEST_F(CloudSaveTest, EveryQuestionHasOneOutcomeAndOnlyAMissingSaveIsNone) {
    const Engine::PlayerFolder player;
    ASSERT_TRUE(Engine::Files::WriteSafely(player.Path / "P1", "new save"));
    // The code may be a string or a number. The first row downloads the old save and then uploads
    // the new one, so the second row gets the new one back. Code 10 means that there is no save,
    // which is an empty success for a download but a failure for an upload. A file address is
    // refused, and an error status outweighs a body with code 10.
    const struct {
        const char *Reply, *Download, *Upload;
    } cases[] = {
        {R"({"code": "1", "signurl": "{store}", "more": []})", "got 'old save'", "saved"},
        {R"({"code": 1, "signurl": "{store}"})", "got 'new save'", "saved"},
        {R"({"code": 10})", "got ''", "failed"},
        {R"({"code": 2})", "failed", "failed"},
        {R"({"code": 1})", "failed", "failed"},
        {R"({"code": 1, "signurl": "file:///etc/passwd"})", "failed", "failed"},
        {"[1]", "failed", "failed"},
        {"<html>", "failed", "failed"},
        {"HTTP/1.1 500 Error\r\n\r\n{\"code\": 10}", "failed", "failed"},
    };
    for (const auto& [reply, download, upload] : cases) {
        Reply = reply;
        EXPECT_EQ(Download(), download) << reply;
        EXPECT_EQ(Upload(player.Path / "P1"), upload) << reply;
    }
    Reply = cases[0].Reply;
    Request.clear();
    EXPECT_EQ(Upload(player.Path / "none"), "failed");
    EXPECT_EQ(Request, "") << "nothing to upload, nothing to ask";
    EXPECT_EQ(Stored, "new save");
    // An empty answer from the store counts as a failure, because only the service may say that no
    // save exists.
    Stored.clear();
    EXPECT_EQ(Download(), "failed") << "there is a save, but the store doesn't give it";
}

TEST_F(CloudSaveTest, QuestionsAreSignedForTheirOperation) {
    using namespace KorvaneFramework::Runtime::Utility;
    // The reply is empty and the download fails, but the question has been recorded by then.
    Download();
    const std::string platform = Platform::GetPlatform();
    // The digest covers the sent fields plus the key of the operation, "down" here. The request
    // carries the digest in capitals in place of the key.
    std::string sign = MD5::Encrypt("phone=P1&platform=" + platform + "&game=Dusktide&key=down");
    for (char& c : sign) c = static_cast<char>(std::toupper(c));
    EXPECT_TRUE(Request.starts_with("POST /cloudload "));
    EXPECT_TRUE(Request.ends_with("\r\n\r\nphone=P1&platform=" + platform + "&game=Dusktide&sign=" + sign)) << Request;
}

} // namespace
} // namespace Korvane::CloudSave::Runtime
