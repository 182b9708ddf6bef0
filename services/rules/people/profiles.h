#pragma once

namespace Rules {
void WearOwnPicture(bool on); // the one that Me() has sent; otherwise that of those who have chosen none
}
