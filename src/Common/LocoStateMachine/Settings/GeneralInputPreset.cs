/*
 * Holds input settings in which the run and facing directions have separate modes; a preset that
 * sets neither gets Angle for both, the zero value of each enum.
 */
namespace Pexa.Common.LocoStateMachine.Settings;

public enum RunDirMode
{
    Angle,
    Vector,
    Aim,
}

public enum FaceDirMode
{
    Angle,
    Vector,
    Aim,
    Run,
    Transform,
}

public struct GeneralInputPreset
{
    public RunDirMode RunDirMode;
    public FaceDirMode FaceDirMode;
    public bool AlwaysUpdateCameraDirection;
    public float AttackHitEnemyConditionLifeTime;
    public float AnimatorParameterSmoothingSpeedInputX;
    public float AnimatorParameterSmoothingSpeedInputY;
    public float AnimatorParameterGroundSlopeSmoothingCoeff;
}
