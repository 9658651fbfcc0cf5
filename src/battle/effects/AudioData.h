#pragma once

namespace Dusktide {

// Something was heard: an entity of AudioData and one of the tags below, which lives for one frame.
//
//     Commands().Create(AudioData{}, ZombieBit{});
struct AudioData {};
struct BulletHitBody {};
struct FallDown {};
struct HumanGunShot {};
struct HumanPunch {};
struct ZombieBit {};

struct OnBreakDoor {}; // on the door itself, until it is gone

} // namespace Dusktide
