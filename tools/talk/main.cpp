/*
 * Renders one conversation into a single PNG, with a column for each command that shows words and
 * a row for each supported language. main reads the talk, opens a hidden window and starts the
 * script clock, then Draw does the rest. For each language Draw loads the tables and texts, builds
 * a fresh canvas and walks the commands in order. Stage puts a command on that canvas, runs frames
 * until it has settled and reads the pixels back, and Paste copies them into the sheet.
 */
#include "story/flowchart/Talk.h"

#include "engine/app/Application.h"
#include "engine/app/MainThread.h"
#include "engine/app/Screen.h"
#include "engine/app/Window.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Files.h"
#include "engine/core/Time.h"
#include "engine/draw/Device.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/localization/LocalizationComponent.h"
#include "story/flowchart/SayDialog.h"
#include "story/flowchart/ScreenCommands.h"
#include "story/flowchart/TalkCommands.h"
#include "story/guides/GuideCommands.h"
#include "story/guides/GuideHint.h"
#include "tables/ConfigComponent.h"

#include <cstdio>

using namespace Dusktide;
using KorvaneFramework::Runtime::Language;
using KorvaneFramework::Runtime::LocalizationComponent;

namespace {

constexpr const char* Usage = R"(usage: talk FILE.talk PICTURE.png
Shows a conversation as the player will see it: each line in a column, each language in a row.
)";

// The hidden window is made in this size and every shot reads the same size back, so the two must
// change together.
constexpr Int2 ShotPixels{540, 960};

// What a lesson says about an element of the screen; nothing for other steps.
const std::string* HintOf(const Command& command) {
    if (const auto* step = dynamic_cast<const ChangeMaskPosition*>(&command)) return &step->Content;
    if (const auto* step = dynamic_cast<const FirstUseTeam*>(&command)) return &step->Content;
    return nullptr;
}

// Draw counts its columns with this and later skips commands with it. A kind of command that
// Stage::Show learns to display has to be named here too, or it gets no column.
bool HasWords(const Command& command) {
    return dynamic_cast<const Say*>(&command) || dynamic_cast<const Choose*>(&command) ||
           dynamic_cast<const SwitchSubTitle*>(&command) || HintOf(command);
}

class Stage {
public:
    explicit Stage(Object& canvas) : m_Canvas(canvas), m_Dialog(*Load("UI/SayDialog.prefab")->Get<SayDialog>()) {}

    void ShowPicture(const std::string& name) {
        if (m_Picture) m_Picture->Destroy();
        if (name.empty()) return;
        m_Picture = Load("UI/StoryImage.prefab");
        m_Picture->SetSiblingIndex(0);
        m_Picture->Get<CanvasGroup>()->Alpha = 1;
        m_Picture->Find<Image>("Picture")->Sprite = SpriteAtlas::Find(name);
    }

    // The language is an index into SupportLanguages and, for each text, into its Languages, so
    // both must have the same order. A missing key or language makes at() throw, which ends the
    // whole run in main.
    Picture Show(const Command& command, const Talk& talk, size_t language) {
        const auto words = [&](const std::string& key) { return talk.Texts.at(key).Languages.at(language); };
        const std::string* hint = HintOf(command);
        // The dialog gives way to a hint and comes back with the next command that has none.
        m_Dialog.Owner().SetActive(!hint);
        if (const auto* say = dynamic_cast<const Say*>(&command)) m_Dialog.Say(say->Who, say->Face, words(say->Text));
        if (const auto* subTitle = dynamic_cast<const SwitchSubTitle*>(&command))
            m_Dialog.ShowSubTitle(words(subTitle->Value), 0, 1000, 0);
        if (const auto* choose = dynamic_cast<const Choose*>(&command)) {
            std::vector<std::string> choices;
            for (const Choose::Choice& choice : choose->Choices) choices.push_back(words(choice.Text));
            m_Dialog.Ask(choices);
        }
        if (!hint) return Shoot();

        const Ref<Object> element = Load("UI/Button.prefab"), guide = Load("UI/GuideHint.prefab"); // any element
        guide->Get<GuideHint>()->Show(*element, words(*hint), 0);
        Picture shot = Shoot();
        // Both were made for this shot alone and would otherwise stand in the next ones of the
        // same row.
        element->Destroy();
        guide->Destroy();
        return shot;
    }

private:
    Ref<Object> Load(const char* prefab) {
        // An instance may take several frames to load. Running them here turns it into a plain
        // call, so callers can use the object at once.
        const AssetHandle load = Assets::Instantiate(prefab, m_Canvas);
        while (load.State() == LoadState::Loading) Frame();
        return load.Instance();
    }
    static Picture Shoot() {
        // 200 frames of a thirtieth of a second are almost seven seconds of game time, in which
        // whatever fades or moves can come to rest.
        for (int frame = 0; frame < 200; ++frame) Frame();
        return Device::Read(ShotPixels);
    }
    static void Frame() {
        MainThread::WaitForExpected();
        Application::Frame(1 / 30.0f);
    }

    // Stays above m_Dialog: members are set up in this order, and the dialog's initializer calls
    // Load, which already needs the canvas.
    Object& m_Canvas;
    SayDialog& m_Dialog;
    Ref<Object> m_Picture;
};

// Nothing is clipped, so the caller must leave room for the whole shot at this corner.
void Paste(Picture& sheet, const Picture& shot, Int2 at) {
    for (int y = 0; y < shot.Size.Y; ++y)
        for (int x = 0; x < shot.Size.X; ++x) sheet.At(at.X + x, at.Y + y) = shot.At(x, y);
}

void Draw(const Talk& talk, const char* file) {
    auto& texts = Object::Root().AddChild("Texts").Add<LocalizationComponent>();
    const std::vector<Language> languages = texts.SupportLanguages;
    // Eight spare pixels each way keep the shots apart. Five columns in three languages make a
    // sheet of 2740 by 2904.
    const Int2 cell = ShotPixels + Int2{8, 8};
    const auto columns = std::ranges::count_if(talk.Commands, [](const auto& command) { return HasWords(*command); });
    if (columns == 0) throw std::runtime_error("nobody says anything");
    const int rows = static_cast<int>(languages.size());
    Picture sheet({cell.X * static_cast<int>(columns), cell.Y * rows});
    for (int row = 0; row < rows; ++row) {
        // The language is switched before the canvas is built, so that the prefabs come up with
        // the right tables and texts.
        ConfigComponent::LoadNow(std::string(EnumName(languages[static_cast<size_t>(row)])));
        texts.SetLanguage(languages[static_cast<size_t>(row)]);
        texts.LoadLanguageDictionary();
        Object& canvas = Object::Root().AddChild("Canvas");
        canvas.Add<Canvas>();
        Stage stage(canvas);
        int column = 0;
        for (const auto& command : talk.Commands) {
            // Comes before the check for words: a picture has no column of its own but stays
            // behind the lines that follow it.
            if (const auto* picture = dynamic_cast<const ShowImage*>(command.get())) stage.ShowPicture(picture->Image);
            if (!HasWords(*command)) continue;
            Paste(sheet, stage.Show(*command, talk, static_cast<size_t>(row)),
                  {cell.X * column++, cell.Y * (rows - 1 - row)});
        }
        // The next language starts without the dialog and picture of this one. The stage refers to
        // objects on the canvas and must not be used after this.
        canvas.Destroy();
    }
    SavePng(sheet, file);
}

} // namespace

int main(int count, char** arguments) {
    // Wrong usage gives 2, a failure while working gives 1.
    if (count != 3) return std::fputs(Usage, stderr), 2;
    const std::filesystem::path file = arguments[1];
    try {
        // Read before the window opens, so a faulty talk ends the run early. Its name is the
        // file's without folder and ending: "a/b.talk" becomes "b".
        const Talk talk = Talk::Read(Files::Read(file).value(), file.stem());
        const Window window(Window::Kind::Hidden, ShotPixels);
        Time::StartScriptClock();
        Draw(talk, arguments[2]);
        Application::Close();
    } catch (const std::exception& mistake) {
        std::fprintf(stderr, "%s: %s\n", arguments[1], mistake.what());
        return 1;
    }
    return 0;
}
