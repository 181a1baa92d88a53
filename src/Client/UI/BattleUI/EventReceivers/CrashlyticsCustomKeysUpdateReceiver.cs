/*
 * Passes the battle id and round number first to a crash report key setter and then to event
 * listeners. The setter comes in through SetDependency; values that arrive earlier reach only the
 * listeners and aren't written afterwards.
 */
using System.Globalization;
using Pexa.Platform;

namespace Pexa.Client.UI.BattleUI;

public interface ICrashlyticsSetKeyReceiver
{
    event Action<string>? BattleIdChanged;
    event Action<int>? RoundNumberChanged;
}

/// <summary>Writes the battle id and round number into crash reports.</summary>
public sealed class CrashlyticsCustomKeysUpdateReceiver : SceneBehaviour, ICrashlyticsSetKeyReceiver
{
    /// <summary>
    /// Null until SetDependency is called; updates then skip the report but still raise their
    /// events.
    /// </summary>
    ICrashlyticsKeySetter? _crashlyticsKeySetter;

    public event Action<string>? BattleIdChanged;
    public event Action<int>? RoundNumberChanged;

    public void SetDependency(ICrashlyticsKeySetter crashlyticsKeySetter) =>
        _crashlyticsKeySetter = crashlyticsKeySetter;

    public void UpdateBattleId(string battleId)
    {
        _crashlyticsKeySetter?.SetCustomKey("battleId", battleId);
        BattleIdChanged?.Invoke(battleId);
    }

    public void UpdateRoundNumber(int roundNumber)
    {
        // The invariant culture keeps the text the same whatever the device's locale.
        _crashlyticsKeySetter?.SetCustomKey("roundNumber", roundNumber.ToString(CultureInfo.InvariantCulture));
        RoundNumberChanged?.Invoke(roundNumber);
    }
}
