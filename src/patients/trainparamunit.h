#pragma once

#include <QStringList>
#include <memory>

#include "net/messages/plans.h"
#include "patients/filledfrom.h"
#include "patients/gametypes.h"

// One item of a training plan. Its code says which training it is: kind * 10 + variant. Indexes into the
// option tables of GameConfig stand for lenses and picture sizes.
struct TrainParamUnit {
    // SumTime is in seconds. In the day's working copy 0 marks what is done.
    FILLED_FROM(PlanItem, (Pid, peopleid), (Sort, sort), (TrainType, traintype), (SumTime, sumtime),
                (LevelPos, levelpos), (VerticalPos, verticalpos))

    explicit TrainParamUnit(const PlanItem& item) { fill(item); }
    virtual ~TrainParamUnit() = default;
    virtual std::shared_ptr<TrainParamUnit> copy() const = 0;
    virtual void take(const PlanItem& item) = 0;  // changed parameters of its kind; place and time stay

    // The parameters of its kind, as the server has them. Code, place and time are not among them.
    virtual PlanItem parameters() const = 0;
    PlanItem item() const;  // the parameters with code, place and time

    int GetTrainKind() const { return PlanKind::of(TrainType); }
    QString GetTrainKindName() const;
    QString GetSumTimeStr() const;
    void SetSort(quint32 sort) { Sort = sort; }
    void ClearSumTime() { SumTime = 0; }

    virtual QString GetEyeNMTName() const;
    virtual QString GetParamStr() const;
    virtual QString GetPicSizeStr() const;
    virtual QString GetGlassStr() const;

    static QString GetTrainNameByTrainType(quint32 trainType, quint32 eye);
    static QString GetTrainNameByTrainType(quint32 trainType);
    static QString GetTrainKindNameByTrainType(quint32 trainType);
};

// A kind's own parameters.
#define PLAN_PARAMETERS(Name, Base, ...)                             \
    FILLED_FROM(PlanItem, __VA_ARGS__)                               \
    explicit Name(const PlanItem& item) : Base(item) { fill(item); } \
    PlanItem parameters() const override {                           \
        PlanItem item;                                               \
        store(item);                                                 \
        return item;                                                 \
    }                                                                \
    void take(const PlanItem& item) override { fill(item); }         \
    std::shared_ptr<TrainParamUnit> copy() const override { return std::make_shared<Name>(*this); }

// A kind that trains through lenses: a plus and a minus lens before each eye, the occluder where no lens is
// trained.
struct LensParamUnit : TrainParamUnit {
    using TrainParamUnit::TrainParamUnit;
    enum Lens { LeftPlus, LeftMinus, RightPlus, RightMinus };
    virtual QString lens(Lens which) const = 0;

    QString GetLeftPositiveGlassStr() const { return lens(LeftPlus); }
    QString GetLeftNegativeGlassStr() const { return lens(LeftMinus); }
    QString GetRightPositiveGlassStr() const { return lens(RightPlus); }
    QString GetRightNegativeGlassStr() const { return lens(RightMinus); }
};

struct AdjustParamUnit : LensParamUnit {
    PLAN_PARAMETERS(AdjustParamUnit, LensParamUnit, (EyeNMT, eyeNMT), (LeftEyePositive, lefteyepositive),
                    (LeftEyeNegative, lefteyenegative), (RightEyePositive, righteyepositive),
                    (RightEyeNegative, righteyenegative), (SightingMarkType, sightingmarktype),
                    (PPicSize, ppicsize), (NPicSize, npicsize), (ResponseTime, tj_responsetime),
                    (LockSightingMarkSize, tj_locksightingmarksize), (LockGlass, tj_lockglass),
                    (StepSpan, stepspan), (PicsizeType, picsizetype))

    QString GetEyeNMTName() const override;
    QString GetParamStr() const override;
    QString GetPicSizeStr() const override;
    QString lens(Lens which) const override;
};

struct SimultaneouslyParamUnit : TrainParamUnit {
    PLAN_PARAMETERS(SimultaneouslyParamUnit, TrainParamUnit, (EyeNMT, eyeNMT), (PicSize, ppicsize),
                    (StimulateBackground, stimulatebackground),
                    (AlternateFlashingTime, tss_alternateflashingtime), (IsFlash, isFlash),
                    (Iinhibitionarg, iinhibitionarg))

    QString GetEyeNMTName() const override;
    QString GetPicSizeStr() const override;
    QString GetGlassStr() const override;
};

struct RongHeParamUnit : TrainParamUnit {
    PLAN_PARAMETERS(RongHeParamUnit, TrainParamUnit, (EyeNMT, eyeNMT), (PicSize, ppicsize),
                    (FusionType, fusiontype), (Divide, fusiondivide), (FuCou, fusionconverge),
                    (SightingMarkType, sightingmarktype), (FusionTrainType, fusiontraintype), (Speed, speed))

    QString GetEyeNMTName() const override;
    QString GetParamStr() const override;
    QString GetPicSizeStr() const override;
    QString GetGlassStr() const override;
};

struct LiTiParamUnit : TrainParamUnit {
    PLAN_PARAMETERS(LiTiParamUnit, TrainParamUnit, (EyeNMT, eyeNMT), (SightingMarkType, sightingmarktype),
                    (Stere, stere))

    QString GetEyeNMTName() const override;
    QString GetGlassStr() const override;
};

struct AfterimageParamUnit : TrainParamUnit {
    PLAN_PARAMETERS(AfterimageParamUnit, TrainParamUnit, (EyeNMT, eyeNMT), (AfterimageType, fusiontype))

    QString GetEyeNMTName() const override;
    QString GetParamStr() const override;
};

struct YanDongParamUnit : TrainParamUnit {
    PLAN_PARAMETERS(YanDongParamUnit, TrainParamUnit, (PicSize, ppicsize))

    QString GetEyeNMTName() const override;
    QString GetPicSizeStr() const override;
};

struct ReadParamUnit : LensParamUnit {
    PLAN_PARAMETERS(ReadParamUnit, LensParamUnit, (EyeNMT, eyeNMT), (PicSize, ppicsize),
                    (LeftEyePositive, lefteyepositive), (LeftEyeNegative, lefteyenegative),
                    (RightEyePositive, righteyepositive), (RightEyeNegative, righteyenegative),
                    (Step, stepspan), (SignKind, sightingmarktype), (Count, fusiontraintype),
                    (MaxDegree, fusiontype), (TrainMode, iinhibitionarg), (LockGlass, tj_lockglass))

    QString GetEyeNMTName() const override;
    QString GetParamStr() const override;
    QString GetPicSizeStr() const override;
    QString lens(Lens which) const override;

private:
    QString trainedLens() const;
};

// One row for each kind of training. In the lists of names the last one stands for every further index.
struct TrainKind {
    int kind;  // a PlanKind; the game type of a device is 1000 more
    QString name;
    QString shortName;     // after the name of a variant
    QStringList suffixes;  // by code % 10 - 1
    QStringList variants;  // by the eye or mode
    QStringList eyes;      // by EyeNMT, complete
    std::shared_ptr<TrainParamUnit> (*make)(const PlanItem& item);
};

const QList<TrainKind>& trainKinds();
const TrainKind* trainKind(quint32 trainType);  // nullptr: no kind has this code
