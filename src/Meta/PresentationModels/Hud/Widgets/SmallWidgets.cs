using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

public interface IPlayerTimerPresentationModel
{
    /// <summary>From 0 when the timer starts to 1 when it is ready.</summary>
    IObservable<float> Amount { get; }
}

public sealed class PlayerTimerPresentationModel(IPlayerTimersEventReceiver receiver, TimerRefSo timer)
    : IPlayerTimerPresentationModel
{
    public IObservable<float> Amount => receiver.ObserveTimer(timer);
}

public sealed record PlayerNameLabelModel(string Name, bool IsLocalPlayer);

/// <summary>The round's title, and the line that says what scores.</summary>
public interface IGameModeDescriptionPresentationModel
{
    ILabelModel GameModeName { get; }
    ILabelModel GameModeDescription { get; }
}

public sealed class GameModeDescriptionPresentationModel(IGameModeUIEventReceiver receiver)
    : IGameModeDescriptionPresentationModel
{
    public ILabelModel GameModeName => LabelModel.Alias(receiver.GameModeModel.RuleName.Text);
    public ILabelModel GameModeDescription => LabelModel.Alias(receiver.GameModeModel.RuleDescription.Text);
}
