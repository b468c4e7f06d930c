DIALOG(CMissionTrackLayer, getMissionTrackLayer, true, "ui/config/ui_config_mission_track.xml")
DIALOG(CMissionLayer, getMissionLayer, false, "ui/config/ui_config_mission.xml")
DIALOG(MissionAnimateLayer, getMissionAnimateLayer, false,
       "ui/config/ui_config_mission_animate_layer.xml")
OPENER(openMissionDialog, getMissionLayer, Fullscreen, kNoCorner, Guided)

OPERATION(void PlayMissionAnimate(const _GUID& animation))
