// The pages of Client Information that the screen needs to know nothing more of. Each of these fills one.
#pragma once

#include "clientfiles/information/profile_edit.h"

namespace clientfiles {

void fillBooksPage(QWidget* page, ProfileEdit& profile);
// Ten captions: of the sets of group codes ("G", "Group Code") or of the prior years ("PY", "Prior Year").
void fillCaptionsPage(QWidget* page, ProfileEdit& profile, const QByteArray& fields,
                      const QString& name);
void fillReportsPage(QWidget* page, ProfileEdit& profile);
void fillDocumentPage(QWidget* page, ProfileEdit& profile);

}  // namespace clientfiles
