DIALOG(CMissionTrackLayer, getMissionTrackLayer, true)
DIALOG(CMissionLayer, getMissionLayer, false)
DIALOG(MissionAnimateLayer, getMissionAnimateLayer, false)
OPENER(openMissionDialog, getMissionLayer, Fullscreen, kNoCorner, Guided)

OPERATION(void PlayMissionAnimate(const _GUID& animation))
