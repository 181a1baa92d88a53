namespace Pexa.Platform;

/// <summary>May hold a restart up until a running match has ended.</summary>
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
