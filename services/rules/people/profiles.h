#pragma once

namespace Rules {
void WearOwnPicture(bool on); // the one that Me() has sent; otherwise the drawn one that is most like him
void RenewPicture();          // whichever he wears, after a change of his look
}
