namespace Pexa.Client.UI.BattleUI;

/// <summary>Update intervals, in frames, of HUD data that needn't be updated in each frame.</summary>
public static class UiSystemHelper
{
    public const int SCORE_UPDATE_FREQUENCY = 5;
    public const int LEADERBOARD_UPDATE_FREQUENCY = 6;
    public const int ITEM_INFO_UPDATE_FREQUENCY = 4;
    public const int CUSTOMIZATION_WHEEL_UPDATE_FREQUENCY = 15;

    /// <summary>Returns true at the first call and at every n-th call after it.</summary>
    public static bool ShouldUpdate(ref int frameCount, int refreshFrameCounter)
    {
        var isDue = frameCount <= 0;
        frameCount = isDue ? refreshFrameCounter - 1 : frameCount - 1;
        return isDue;
    }
}
