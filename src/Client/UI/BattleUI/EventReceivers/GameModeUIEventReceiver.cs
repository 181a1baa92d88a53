/*
 * Stores the latest pair of localization keys and announces it to listeners. The event isn't
 * repeated for late subscribers, who can read the stored model instead.
 */
namespace Pexa.Client.UI.BattleUI;

/// <summary>Localization keys of the map's title and of the line that explains how to score.</summary>
public readonly record struct GameModeDescriptionModel(FixedString128 RuleName, FixedString128 RuleDescription);

public interface IGameModeUIEventReceiver
{
    event Action<GameModeDescriptionModel>? GameModeInfo;
    GameModeDescriptionModel GameModeModel { get; }
}

public sealed class GameModeUIEventReceiver : SceneBehaviour, IGameModeUIEventReceiver
{
    public event Action<GameModeDescriptionModel>? GameModeInfo;

    /// <summary>
    /// Holds the default value until SetGameRule is first called.
    /// </summary>
    public GameModeDescriptionModel GameModeModel { get; private set; }

    public void SetGameRule(FixedString128 ruleName, FixedString128 ruleDescription)
    {
        // Stored before the event, so that handlers reading the property see the new pair. An
        // equal pair is announced again.
        GameModeModel = new GameModeDescriptionModel(ruleName, ruleDescription);
        GameModeInfo?.Invoke(GameModeModel);
    }
}
