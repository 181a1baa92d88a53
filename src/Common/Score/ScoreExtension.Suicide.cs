using Engine.Netcode;
using Pexa.Utils.Extensions;

namespace Pexa.Common.Score;

public static partial class ScoreExtension
{
    /// <summary>A death this long after the last hit is nobody's doing but the victim's.</summary>
    public static bool IsSuicide(in KillScoreSettings settings, NetworkTick hitTick, NetworkTick now, int tickRate) =>
        TimeExtensions.TicksByRate(settings.NonSuicideTimeout, tickRate) < now.TicksSince(hitTick);
}
