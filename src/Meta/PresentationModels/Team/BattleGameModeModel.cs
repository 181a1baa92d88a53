/*
 * Keeps the mode in a reactive property, which is loaded from the preferences on construction and
 * written back with each change.
 */
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stores the selected game mode on this device.</summary>
public sealed class BattleGameModeModel(PlayerPrefsBase prefs) : IBattleGameModeModel, IDisposable
{
    public const string KEY = "GameMode";

    readonly ReactiveProperty<BattleGameMode> _mode = new(ValidOrDefault((BattleGameMode)prefs.GetInt(KEY)));

    public IReadOnlyReactiveProperty<BattleGameMode> BattleGameMode => _mode;

    public void SetGameMode(BattleGameMode mode)
    {
        _mode.Value = mode;
        prefs.SetInt(KEY, (int)mode, saveNow: true);
    }

    public void Dispose() => _mode.Dispose();

    /// <summary>
    /// A stored number without a matching mode, such as 7, becomes SoloMode, whose value is 0.
    /// </summary>
    static BattleGameMode ValidOrDefault(BattleGameMode mode) => Enum.IsDefined(mode) ? mode : default;
}
