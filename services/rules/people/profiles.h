#pragma once

namespace Rules {
void UseOwnPicture(bool on); // true: the one that Me() has uploaded; false: the portrait that is most like them
void RenewPicture();         // updates the picture in use, for example after the player's look has changed
}
