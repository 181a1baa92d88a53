/*
 * Defines small sets of choices; a default value means the first member of each.
 */
namespace Pexa.Common.Enums;

public enum PlayerMode : byte
{
    Solo,
    Coop,
}

public enum RagdollMode
{
    Knocked,
    Dead,
}

public enum TauntSoundPlayMode
{
    MODE_2D,
    MODE_3D,
    MUTE,
}

public enum ItemProgressBarVisualType
{
    Segmented,
    Continuous,
}
