namespace Pexa.Platform;

/// <summary>May hold a restart up until a running match has ended.</summary>
public interface IGameRestarterBehaviour
{
    void SetBeforeRestartAction(Action<Action>? action);
    void DoBeforeRestart(Action onComplete);
}

public sealed class GameRestarterBehaviour : IGameRestarterBehaviour
{
    Action<Action>? before;

    public void SetBeforeRestartAction(Action<Action>? action) => before = action;

    public void DoBeforeRestart(Action onComplete)
    {
        if (before is { } action)
            action(onComplete);
        else
            onComplete();
    }
}
