/*
 * Holds constants for shared use and the paths of two JSON files in the data folder. The sizes are
 * the powers of two from 2 to 1024, while the paths are put together on each access.
 */
using Engine.Hosting;

namespace Pexa;

public static class SystemConstants
{
    public const float FloatEpsilon = 0.001f;

    public const int PackSize2 = 2;
    public const int PackSize4 = 4;
    public const int PackSize8 = 8;
    public const int PackSize16 = 16;
    public const int PackSize32 = 32;
    public const int PackSize64 = 64;
    public const int PackSize128 = 128;
    public const int PackSize256 = 256;
    public const int PackSize512 = 512;
    public const int PackSize1024 = 1024;

    public static string SaveDataPath => DataFolder.Path + "/save_data.json";

    /// <summary>File with the player's positions of the input controls on the screen.</summary>
    public static string InputConfigurationDataPath => DataFolder.Path + "/ui_input_position.json";
}
