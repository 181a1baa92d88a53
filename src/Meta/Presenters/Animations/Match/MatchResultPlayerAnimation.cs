/*
 * Plays one of two outcomes on a player's row: passing recolours the name and then fades in the
 * flag, losing dims the name to half.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Animates the row of one player in a round's result.</summary>
public sealed class MatchResultPlayerAnimation : TweenAnimator
{
    public Label LblPlayerNameColor { get; set; } = null!;
    public CanvasGroup LblPlayerNameAlpha { get; set; } = null!;
    public CanvasGroup IconFlagAlpha { get; set; } = null!;
    public Color DefaultColor { get; set; } = Color.Hex("#ffffe0");
    public Color PassedColor { get; set; } = Color.Hex("#63fe00");

    public void PlayPassed() =>
        Begin().Append(LblPlayerNameColor.ColorTo(PassedColor, 1)).Append(IconFlagAlpha.FadeTo(1, 1));

    public void PlayLoose() => Begin().Append(LblPlayerNameAlpha.FadeTo(0.5f, 1));

    /// <summary>
    /// Undoes what either outcome leaves behind, so that a row can be played again from the same
    /// look.
    /// </summary>
    Sequence Begin()
    {
        LblPlayerNameColor.Color = DefaultColor;
        LblPlayerNameAlpha.Alpha = 1;
        IconFlagAlpha.Alpha = 0;
        return InitSequence();
    }
}
