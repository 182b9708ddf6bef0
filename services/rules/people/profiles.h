#pragma once

namespace Rules {
void UseOwnPicture(bool on); // true: the one uploaded by Me(); false: the portrait that looks most like them
void RenewPicture();         // updates the picture in use, for example after the player's look has changed
}
