/*
 * Turns a sound into the path of its file, with the folder and file name taken from the enumerator
 * itself. Renaming an enumerator therefore means moving its file.
 */
#include "framework/audio/AudioEnum.h"

namespace KorvaneFramework::Runtime {
namespace {

// A sound that is not listed counts as .wav, so a new one in another format needs a case here.
const char* Extension(AudioEnum sound) {
    using enum AudioEnum;
    switch (sound) {
    case UISound_PageFlip:
        return ".ogg";
    case UISound_UpgradeBtn:
    case UISound_Testttt:
    case UISound_InputText:
    case UISound_MetalCollision:
    case UISound_StoreBtn:
    case UISound_TreeFallDown:
    case UISound_2:
    case UISound_DialogShow:
    case UISound_DialogShow1:
    case UISound_LevelDialogShow:
    case UISound_Stamp:
    case UISound_IronBtn:
    case UISound_PaperBtn:
    case UISound_OpenMap:
    case UISound_EnterMotherBase:
    case UISound_Dial:
    case UISound_GSMNoise:
    case UISound_PickUpWoodBoard:
    case UISound_PutDownWoodBoard:
    case UISound_PaperDialogShow:
    case UISound_Coins:
        return ".mp3";
    default:
        return ".wav";
    }
}

} // namespace

std::string AudioKey::Value(AudioEnum sound) {
    if (sound == AudioEnum::None) return {};
    const std::string name = Engine::EnumName(sound);
    // Only the first underscore divides: UISound_Stamp becomes "Assets/Audio/UISound/Stamp.mp3".
    const std::size_t kind = name.find('_');
    return "Assets/Audio/" + name.substr(0, kind) + "/" + name.substr(kind + 1) + Extension(sound);
}

} // namespace KorvaneFramework::Runtime
