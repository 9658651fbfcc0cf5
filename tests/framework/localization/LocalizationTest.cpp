/*
 * Checks the way of a text from dictionary to screen: unescaping, parsing, lookup, and the change
 * of language that updates everything shown. The fixture puts a localization component into a test
 * scene, with a player folder for settings and a capture of the log. Most tests feed it small
 * dictionaries built in memory, while the one that changes the language loads the real ones. The
 * order within a change matters: texts first, then the tasks, then listeners, and the caller's
 * finish last.
 */
#include "engine/app/Platform.h"
#include "engine/core/Format.h"
#include "engine/draw/Atlas.h"
#include "engine/scene/Frames.h"
#include "framework/LogLines.h"
#include "framework/PlayerFolder.h"
#include "framework/localization/LocalizationComponent.h"
#include "framework/localization/LocalizedImage.h"
#include "framework/localization/LocalizedText.h"
#include "framework/localization/Unescape.h"

#include <gtest/gtest.h>

namespace KorvaneFramework::Runtime {
namespace {

struct Localization : testing::Test {
    Engine::PlayerFolder Player;
    Engine::TestScene Scene;
    LocalizationComponent& Texts = Scene.Top.Add<LocalizationComponent>();
    Engine::LogLines Log;

    // A fixed language keeps the tests independent of the device and of saved settings.
    Localization() { Texts.SetLanguage(Language::English); }

    static std::string Dictionary(const std::string& strings, const std::string& language = "English") {
        return "<?xml version=\"1.0\" encoding=\"UTF-8\"?><Dictionaries><Dictionary Language=\"" + language + "\">" +
               strings + "</Dictionary></Dictionaries>";
    }
    // The label is filled in while detached and only then adopted by the scene, so the component
    // has its content and sizes when it joins. The authored size is 32; the data gives 30 for
    // English and 28 for Korean.
    LocalizedText& AddText(const std::string& content) {
        auto tree = Engine::Object::Prepare("Label");
        auto& text = tree->Add<LocalizedText>();
        text.Content = content;
        text.Size = 32;
        text.LocalizationData = {{Language::English, true, 30}, {Language::Korean, false, 28}};
        Scene.Top.Adopt(std::move(tree));
        return text;
    }
};

TEST_F(Localization, EscapesAreThoseOfRegularExpressions) {
    const struct {
        const char *Written, *Read;
    } cases[] = {{R"(a\nb)", "a\nb"}, {R"(\\n)", "\\n"},        {R"(\x41\u4E2D\101)", "A中A"},
                 {R"(\.\ä)", ".ä"},   {R"(\uD83D\uDE00)", "😀"}, {R"(\cA)", "\x01"}};
    for (const auto& [written, read] : cases) EXPECT_EQ(Unescape(written), read) << written;
    // These are cut short, lack the digits or letter they need, or name no known escape.
    for (const char* wrong : {"\\", "\\q", "\\_", "\\x4", "\\u12", "\\c1"})
        EXPECT_THROW(Unescape(wrong), std::invalid_argument) << wrong;
}

TEST_F(Localization, AFileWithAMistakeNeverTakesOthersAlong) {
    // Within one file a repeated key is no mistake: the first value stays, so "a" is 1.
    EXPECT_TRUE(Texts.ParseDictionary(
        Dictionary("<String Key='a' Value='1'/><String Key='a' Value='2'/><String Key='b' Value='3'/>")));
    // A dictionary of another language is accepted but adds nothing, which is why "c" is absent
    // below.
    EXPECT_TRUE(Texts.ParseDictionary(Dictionary("<String Key='c' Value='4'/>", "Korean")));
    EXPECT_TRUE(Log.empty());

    // "b" already came from an earlier file, so adding stops there: "d" stays, "b" remains 3, and
    // "e" is never reached.
    EXPECT_FALSE(Texts.ParseDictionary(
        Dictionary("<String Key='d' Value='5'/><String Key='b' Value='6'/><String Key='e' Value='7'/>")));
    // A missing value is noticed before anything is added, so here the good "f" is left out as
    // well.
    EXPECT_FALSE(Texts.ParseDictionary(Dictionary("<String Key='f' Value='8'/><String Key='g'/>")));
    EXPECT_FALSE(Texts.ParseDictionary("<Dictionaries><Dictionary"));
    EXPECT_EQ(Log.size(), 3u);
    EXPECT_EQ(Texts.GetString("a") + Texts.GetString("b") + Texts.GetString("d"), "135");
    for (const char* absent : {"c", "e", "f"}) EXPECT_FALSE(Texts.HasRawString(absent)) << absent;
    // An unknown key yields a visible marker instead of an empty text, and the same marker is
    // logged.
    EXPECT_EQ(Texts.GetString("e"), "<NoKey>e");
    EXPECT_EQ(Log.back(), "<NoKey>e");
}

TEST_F(Localization, ScriptTextsAreUnescapedTwice) {
    // Parsing takes one level of backslashes away, so "two" holds a backslash and an n. The script
    // lookup turns these into a line break. For "odd" the second pass would meet \q, which is no
    // escape, so the text comes back as it was.
    Texts.ParseDictionary(Dictionary(R"(<String Key='two' Value='a\\nb'/><String Key='odd' Value='50\\q'/>)"));
    EXPECT_EQ(Texts.GetString("two"), "a\\nb");
    EXPECT_EQ(Texts.GetScriptString("two"), "a\nb");
    EXPECT_EQ(Texts.GetScriptString("odd"), "50\\q");
}

TEST_F(Localization, AChangeReachesTextsThenTablesThenListeners) {
    Texts.LoadLanguageDictionary();
    const LocalizedText& ok = AddText("[FontComponent.PixelFont]");
    const LocalizedText& free = AddText("3 / 5");
    EXPECT_EQ(ok.Content, "Pixel");
    EXPECT_EQ(ok.Size, 30);

    std::string order;
    const auto task = [&](const char* name) {
        // Each task records the label's content when it is called, which proves that texts had
        // changed before the tasks ran.
        return [&order, &ok, name] {
            order += name + ok.Content + " ";
            if (name == std::string("fails ")) throw std::runtime_error("no tables");
            return Engine::NextFrame();
        };
    };
    // A task that throws must not keep the later ones from running.
    Texts.RegisterChangeLanguageFlowTask(&Texts, task("fails "));
    Texts.RegisterChangeLanguageFlowTask(&Scene.Top.AddChild("Gone"), task("never "));
    Texts.RegisterChangeLanguageFlowTask(&Texts, task("loads "));
    Texts.RegisterOnLanguageChangedCallback(&Texts, [&](Language to) { order += Engine::EnumName(to) + " "; });
    // The task belongs to this object and must not be called once it is destroyed.
    Scene.Top.Find("Gone")->Destroy();

    const auto finish = [&] { order += "finish "; };
    Texts.ChangeLanguage(Language::ChineseSimplified, &Texts, finish);
    Texts.ChangeLanguage(Language::ChineseSimplified, &Texts, finish); // waits, then has nothing to do
    // The failing task leaves nothing to wait for, so the second starts at once; its wait for a
    // frame holds back listeners and both finishes.
    EXPECT_EQ(order, "fails 像素 loads 像素 ");
    Engine::RunFrames(2);
    EXPECT_EQ(order, "fails 像素 loads 像素 ChineseSimplified finish finish ");
    // Chinese has no entry in the label's data, so the size returns to the authored 32.
    EXPECT_EQ(ok.Size, 32);
    // Content that isn't a key is left alone.
    EXPECT_EQ(free.Content, "3 / 5");
    EXPECT_EQ(Engine::SettingsStore::GetString("Setting.Language"), "ChineseSimplified");

    order.clear();
    // An unsupported language changes neither the current one nor the setting, yet finish is still
    // called.
    Texts.ChangeLanguage(Language::Korean, &Texts, finish); // not among SupportLanguages
    EXPECT_EQ(order, "finish ");
    EXPECT_EQ(Texts.Language(), Language::ChineseSimplified);
    EXPECT_EQ(Engine::SettingsStore::GetString("Setting.Language"), "ChineseSimplified");
}

TEST_F(Localization, PicturesWithWordsFollowTheLanguage) {
    const char* picture = "icon_energy_Normal";
    // For an image the dictionary value is the name of a sprite.
    Texts.ParseDictionary(Dictionary(Engine::Format("<String Key='Menu/Title' Value='{0}'/>", picture)));
    auto tree = Engine::Object::Prepare("Title");
    auto& image = tree->Add<LocalizedImage>();
    image.LocalizationKey = "Menu/Title";
    Scene.Top.Adopt(std::move(tree));
    ASSERT_TRUE(image.Sprite);
    EXPECT_EQ(image.Sprite->Name, picture);
}

TEST_F(Localization, KnowsTheLanguageOfTheDevice) {
    using System = Engine::SystemLanguage;
    // The device language is global, so it is put back at the end.
    const System before = Engine::Platform::Language();
    // Where the device names no variant, one is chosen: plain Chinese becomes Simplified,
    // Portuguese that of Portugal. An unknown language stays Unspecified.
    const std::pair<System, Language> cases[] = {{System::Chinese, Language::ChineseSimplified},
                                                 {System::Portuguese, Language::PortuguesePortugal},
                                                 {System::Vietnamese, Language::Vietnamese},
                                                 {System::Unknown, Language::Unspecified}};
    for (const auto& [system, language] : cases) {
        Engine::Platform::SetLanguage(system);
        EXPECT_EQ(LocalizationComponent::SystemLanguage(), language);
    }
    Engine::Platform::SetLanguage(before);
}

} // namespace
} // namespace KorvaneFramework::Runtime
