// The pictures on buttons and toolbars, by their names in data/pictures.txt.
#pragma once

#include <QIcon>

namespace classes {

// Greyed by itself on a button that is disabled.
QIcon picture(const QString& name);

// The largest size at which pictures are sharp and fit into this many pixels.
int pictureSize(int room);

}  // namespace classes
