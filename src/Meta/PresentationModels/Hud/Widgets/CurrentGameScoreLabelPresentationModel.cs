/*
 * Keeps the score label's numbers together with the cause of their last change and the animation
 * for the multiplier. UpdateValues works out the cause and the difference, then passes the numbers
 * to the base label. State is a plain property that sends no notice of its own, so it has to be
 * read when the numbers change, whereas AnimationState can be observed.
 */
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

/// <summary>What changed the score last: the player, a team mate, or a loss.</summary>
public enum GameScoreVfxState
{
    Default,
    Ally,
    Damage,
}

public interface ICurrentGameScoreLabelPresentationModel : IProgressLabelPresentationModel
{
    GameScoreVfxState State { get; }

    /// <summary>The animation for the present score multiplier.</summary>
    IReadOnlyReactiveProperty<(bool IsOn, FixedString32 Alias)> AnimationState { get; }
}

public class CurrentGameScoreLabelPresentationModel(int currentValue, int maxValue, GameScoreVfxState initialState)
    : ProgressLabelPresentationModel(currentValue, maxValue),
        ICurrentGameScoreLabelPresentationModel
{
    readonly ReactiveProperty<(bool IsOn, FixedString32 Alias)> _animationState = new();

    public GameScoreVfxState State { get; private set; } = initialState;
    public IReadOnlyReactiveProperty<(bool IsOn, FixedString32 Alias)> AnimationState => _animationState;

    public void UpdateValues(int current, int max, bool isAlly)
    {
        // Taken while CurrentValue still holds the old score: going from 5 to 3 gives -2, which
        // means Damage unless a team mate caused the change.
        var difference = current - CurrentValue;
        if (isAlly)
            State = GameScoreVfxState.Ally;
        else
            State = difference > 0 ? GameScoreVfxState.Default : GameScoreVfxState.Damage;
        // State is already set here, so whoever reacts to the new numbers finds the cause that
        // belongs to them.
        UpdateValues(current, difference, max);
    }

    public void UpdateAnimation(bool isOn, FixedString32 alias) => _animationState.Value = (isOn, alias);

    public void UpdateState(GameScoreVfxState state) => State = state;
}

/// <summary>Shows the score without its target.</summary>
public sealed class ShortGameScoreLabelPresentationModel(int currentValue, GameScoreVfxState initialState)
    : CurrentGameScoreLabelPresentationModel(currentValue, 0, initialState)
{
    protected override FixedString32 FillLabelProgress() => ProgressText.Of(CurrentValue, 0);
}
