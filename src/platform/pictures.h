#pragma once

#include <QSizeF>
#include <QString>

class QQuickImageProvider;

// Deployed pictures by their resource path without ending, such as "Texture/Common/NetWarn/di".
bool hasPicture(const QString& path);
QSizeF pictureSizeOf(const QString& path);

// Gives the view kit its pictures as image://picture/PATH, drawn at the size that is asked for.
QQuickImageProvider* newPictureProvider();
