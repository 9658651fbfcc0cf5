/*
 * Guides the player to a building site whose tip is active but which lies off the screen. After
 * each frame's update the first such site is projected onto the canvas, and the sign is placed and
 * turned towards it, or hidden. A tap searches again instead of using a stored site, so nothing
 * has to be kept up to date between frames.
 */
#include "home/SitePointer.h"

#include "engine/draw/Camera.h"
#include "home/MotherBaseController.h"
#include "home/MotherBaseEmptyBuilding.h"
#include "levels/hud/GoalIndicator.h"
#include "levels/touch/SpawnQuad.h"
#include "ui/StoryLock.h"

namespace Dusktide {

void SitePointer::OnCreate() {
    Sign->Clicked.Add(this, [] {
        if (const MotherBaseEmptyBuilding* site = FindSite())
            SpawnQuad::Instance().MoveTargetTo(site->Owner().WorldPosition());
    });
}

MotherBaseEmptyBuilding* SitePointer::FindSite() {
    const MotherBaseController* home = MotherBaseController::Current();
    if (!home || StoryLock::Holds(StoryLock::Hud)) return nullptr; // the story shows something else
    for (MotherBaseEmptyBuilding* site : home->Owner().GetAllInChildren<MotherBaseEmptyBuilding>())
        if (site->NewTip->IsActive()) return site;
    return nullptr;
}

void SitePointer::OnLateUpdate() {
    const MotherBaseEmptyBuilding* site = FindSite();
    const Camera* camera = Camera::Main();
    const Float2 canvas = Owner().Rectangle->Size();
    // Without a site or camera the middle stands in, which counts as in view and so hides the
    // sign.
    const Float2 at = site && camera ? camera->WorldToScreen(site->Owner().WorldPosition()) : canvas / 2;
    const bool isInView = at.X > 0 && at.X < canvas.X && at.Y > 0 && at.Y < canvas.Y;
    Sign->Owner().SetActive(!isInView);
    if (isInView) return;
    const Float2 place = GoalIndicator::PlaceOnScreen(at, canvas), way = at - place;
    Sign->Owner().Rectangle->AnchoredPosition = place;
    Arrow->Owner().Parent()->LocalRotation = Quaternion::RotateZ(std::atan2(way.Y, way.X));
}

} // namespace Dusktide
