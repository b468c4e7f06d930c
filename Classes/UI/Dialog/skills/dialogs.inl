DIALOG(CHomeSkillLayer, getSkillLayer, false, "ui/config/home/ui_config_home_skill.xml")

OPERATION(void openSkillDialog())
