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
#include "framework/localization/LocalizationComponent.h"
#include "story/flowchart/SayDialog.h"
#include "story/flowchart/TalkCommands.h"
#include "tables/ConfigComponent.h"

#include <cstdio>

using namespace Dusktide;
using KorvaneFramework::Runtime::Language;
using KorvaneFramework::Runtime::LocalizationComponent;

namespace {

constexpr const char* Usage = R"(usage: talk FILE.talk PICTURE.png
Shows a conversation as the player will see it: each line in a column, each language in a row.
)";

constexpr Int2 ShotPixels{540, 960};

class Stage {
public:
    explicit Stage(Object& canvas) {
        const AssetHandle load = Assets::Instantiate("UI/SayDialog.prefab", canvas);
        while (load.State() == LoadState::Loading) Frame();
        m_Dialog = load.Instance()->Get<SayDialog>();
    }

    Picture Show(const Command& command, const Talk& talk, size_t language) const {
        const auto words = [&](const std::string& key) { return talk.Texts.at(key).Languages.at(language); };
        if (const auto* say = dynamic_cast<const Say*>(&command)) m_Dialog->Say(say->Who, say->Face, words(say->Text));
        if (const auto* choose = dynamic_cast<const Choose*>(&command)) {
            std::vector<std::string> choices;
            for (const Choose::Choice& choice : choose->Choices) choices.push_back(words(choice.Text));
            m_Dialog->Ask(choices);
        }
        for (int frame = 0; frame < 200; ++frame) Frame();
        return Device::Read(ShotPixels);
    }

private:
    static void Frame() {
        MainThread::WaitForExpected();
        Application::Frame(1 / 30.0f);
    }
    SayDialog* m_Dialog;
};

void Paste(Picture& sheet, const Picture& shot, Int2 at) {
    for (int y = 0; y < shot.Size.Y; ++y)
        for (int x = 0; x < shot.Size.X; ++x) sheet.At(at.X + x, at.Y + y) = shot.At(x, y);
}

void Draw(const Talk& talk, const char* file) {
    std::vector<const Command*> spoken;
    for (const auto& command : talk.Commands)
        if (dynamic_cast<const Say*>(command.get()) || dynamic_cast<const Choose*>(command.get()))
            spoken.push_back(command.get());

    const std::vector<Language> languages = LocalizationComponent().SupportLanguages;
    const Int2 cell = ShotPixels + Int2{8, 8};
    const int columns = static_cast<int>(spoken.size()), rows = static_cast<int>(languages.size());
    Picture sheet({cell.X * columns, cell.Y * rows});
    for (int row = 0; row < rows; ++row) {
        ConfigComponent::LoadNow(std::string(EnumName(languages[static_cast<size_t>(row)])));
        Object& canvas = Object::Root().AddChild("Canvas");
        canvas.Add<Canvas>();
        const Stage stage(canvas);
        for (int column = 0; column < columns; ++column)
            Paste(sheet, stage.Show(*spoken[static_cast<size_t>(column)], talk, static_cast<size_t>(row)),
                  {cell.X * column, cell.Y * (rows - 1 - row)});
        canvas.Destroy();
    }
    SavePng(sheet, file);
}

} // namespace

int main(int count, char** arguments) {
    if (count != 3) return std::fputs(Usage, stderr), 2;
    const std::filesystem::path file = arguments[1];
    try {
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
