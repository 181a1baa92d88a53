namespace Pexa.Platform;

/// <summary>Runs an action before a restart, such as stopping a match. The restart waits until the action calls
/// back.</summary>
public interface IGameRestarterBehaviour
{
    void SetBeforeRestartAction(Action<Action>? action);
    void DoBeforeRestart(Action onComplete);
}

public sealed class GameRestarterBehaviour : IGameRestarterBehaviour
{
    Action<Action>? _before;

    public void SetBeforeRestartAction(Action<Action>? action) => _before = action;

    public void DoBeforeRestart(Action onComplete)
    {
        if (_before is { } action)
            action(onComplete);
        else
            onComplete();
    }
}
