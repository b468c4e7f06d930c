DIALOG(CHomeSkillLayer, getSkillLayer, false)

OPERATION(void openSkillDialog())
