#pragma once

#include "platform/scene.h"
#include "records/findings.h"
#include "records/manualform.h"
#include "records/trends.h"

// Fills the parts of the view kit that reports are made of, on the screen and on paper alike.

// Shows a finding as the last of a ResultColumn, and gives what shows it: one of the column's own groups, or
// a new block.
SceneObject showFinding(const SceneObject& column, const Finding& finding);

// Hides the groups of a ResultColumn's findings, and destroys its blocks.
void clearFindings(const SceneObject& column);

// Into the chart of a TrendGroup, which is hidden while the trend is empty. The mapper has to be that of the
// group's axis.
void showTrend(const SceneObject& group, const Trend& trend, const AxisMapper& mapper);
void clearTrend(const SceneObject& group);  // which stays, with its axis alone

// Into a ManualForm.
void showManualForm(const SceneObject& form, const QList<FormGroup>& groups);
