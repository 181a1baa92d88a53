/*
 * Copies a log entry into the labels of a list row, and switches the highlight on for each control
 * state but Normal.
 */
namespace Kestro.DevConsole;

/// <summary>Shows one line of the log, shortened to fit the row.</summary>
public sealed class LogRow : ListCell, IControlLook
{
    const int MaxLetters = 240;

    public Button Button { get; set; } = null!;
    public SceneObject Highlight { get; set; } = null!;
    public Box Stripe { get; set; } = null!;
    public Label Time { get; set; } = null!;
    public Label Message { get; set; } = null!;

    /// <summary>Text colours in the order of <see cref="LogKind"/>.</summary>
    public Color[] Colors { get; set; } = [];

    internal LogEntry? Entry { get; private set; }

    void IControlLook.Show(ControlState state) => Highlight.Active = state != ControlState.Normal;

    internal void Show(LogEntry entry, bool withTime)
    {
        Entry = entry;
        // Cutting comes before the line breaks are replaced. A message of 300 letters is cut to
        // 240, and each line feed left in it then becomes two spaces, so the result can be a
        // little longer than the limit.
        var text = entry.Message[..Math.Min(entry.Message.Length, MaxLetters)].ReplaceLineEndings("  ");
        Message.Text = entry.Count > 1 ? $"{entry.Count}× {text}" : text;
        Message.Color = Stripe.Color = Colors[(int)entry.Kind];
        Time.Text = entry.Time.ToString("HH:mm:ss", CultureInfo.InvariantCulture);
        Time.Object.Active = withTime;

        // The message begins where the time ends: an offset of 8 and a size of 60 give 68 with the
        // time, and 8 without it.
        var left = Time.Rect.OffsetMin.X + (withTime ? Time.Rect.SizeDelta.X : 0);
        Message.Rect.OffsetMin = Message.Rect.OffsetMin with { X = left };
    }
}
