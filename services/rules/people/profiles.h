#pragma once

namespace Rules {
void WearOwnPicture(bool on); // true: the one that Me() has uploaded; false: the portrait that is most like them
void RenewPicture();          // updates the one in use, such as after a change of the player's look
}
