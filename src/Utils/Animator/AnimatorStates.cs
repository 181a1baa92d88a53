/*
 * Keeps the name of an animator state as a compile-time constant.
 */
namespace Pexa.Utils.Animator;

public static class AnimatorStates
{
    public const string TauntGeneral = "Taunt_General";
}
