#pragma once

namespace Hollowmere {

/** Whether the class is written, and not only named. */
template <class Class>
constexpr bool kExists = requires {
    sizeof(Class);
};

/** Whether the headers of the folder are included that lists the dialog. The build writes them. */
template <class Dialog>
constexpr bool kIsListed = false;

/** Calls `action` with the dialog, if there is one, and tells whether. What it does with a dialog
 * whose class does not exist yet is not looked at, so openers can be written before their dialogs:
 *
 *     with(getKitchenLayer(), [&](auto& kitchen) { kitchen.setRecipe(recipe); }); */
template <class Dialog, class Action>
bool with(Dialog* dialog, const Action& action) {
    static_assert(kExists<Dialog> || kIsListed<Dialog>,
                  "include Classes/UI/Dialog/FEATURE/dialogs.h, else nothing would happen");
    if constexpr (kExists<Dialog>)
        if (dialog) action(*dialog);
    return dialog;
}

/** The same where there is no object yet: `[&]<class Store>() { Store::OnOpenStore(); }` */
template <class Class, class Action>
void ifExists(const Action& action) {
    static_assert(kExists<Class> || kIsListed<Class>);
    if constexpr (kExists<Class>) action.template operator()<Class>();
}

} // namespace Hollowmere
