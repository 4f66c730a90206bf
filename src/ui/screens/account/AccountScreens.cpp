/*
 * Ties the account's five popup classes to the names by which they are opened. CAccountPopup uses
 * these first strings to open the other four and to find itself, so both places must agree.
 */
#include "ui/screens/account/AccountScreens.h"

#include "ui/framework/UxRegistry.h"
#include "ui/screens/account/CAccountPopup.h"
#include "ui/screens/account/CChangeAvatarPopup.h"
#include "ui/screens/account/CChangeNamePopup.h"
#include "ui/screens/account/ServicePopups.h"

void RegisterAccountScreens() {
    RegisterPopup<CAccountPopup>("AccountPopup", "PopupAccount");
    RegisterPopup<CChangeAvatarPopup>("ChangeAvatarPopup", "PopupChangeAvatar");
    RegisterPopup<CChangeNamePopup>("ChangeNamePopup", "PopupChangeName");
    RegisterPopup<CGiftCodePopup>("GiftCodePopup", "PopupGiftCode");
    RegisterPopup<CCustomerServicesPopup>("AccountCustomerServices", "PopupCustomerService");
}
