#pragma once

#include <QImage>
#include <QSizeF>
#include <QString>

class QQuickImageProvider;

// Pictures by their resource path without ending, such as "Texture/Common/NetWarn/di": a deployed file
// (bundles.h), else a drawing (drawings.h).
bool hasPicture(const QString& path);
QSizeF pictureSizeOf(const QString& path);

// At that size, else at its own; null when there is none. "PATH?COLOUR" has that colour for "currentColor".
// What was asked for lately isn't read or drawn again.
QImage pictureOf(const QString& path, QSize size = {});

void forgetPictures();  // they are read or drawn again

// Is the window still waiting for a picture that is "asynchronous"?
bool picturesAreLoading();

// Gives the view kit its pictures as image://picture/PATH.
QQuickImageProvider* newPictureProvider();
