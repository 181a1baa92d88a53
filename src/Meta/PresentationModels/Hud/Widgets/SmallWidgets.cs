using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

public interface IPlayerTimerPresentationModel
{
    /// <summary>Progress of the timer, from 0 at its start to 1 at its end.</summary>
    IObservable<float> Amount { get; }
}

public sealed class PlayerTimerPresentationModel(IPlayerTimersEventReceiver receiver, TimerRefSo timer)
    : IPlayerTimerPresentationModel
{
    public IObservable<float> Amount => receiver.ObserveTimer(timer);
}

public sealed record PlayerNameLabelModel(string Name, bool IsLocalPlayer);

/// <summary>The round's title, and the line that says how to score.</summary>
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
