/*
 * Picks the editor in a fixed order: choices, then a flag, then a range, and a text field for the
 * rest. The flag, range and field start with the variable's text and pass each edit as text to
 * Set, which tries to store it and colours the label. The button for choices only opens another
 * page.
 */
namespace Kestro.DevConsole;

/// <summary>Shows a variable as a label and one of four editors, whichever suits the variable.</summary>
public sealed class VariableRow : SceneBehaviour
{
    public Label Caption { get; set; } = null!;
    public InputField Field { get; set; } = null!;
    public Toggle Flag { get; set; } = null!;
    public Slider Range { get; set; } = null!;
    public Button Choice { get; set; } = null!;
    public Color WrongColor { get; set; }

    /// <param name="onEdited">Called after each edit, whether its value was valid or not.</param>
    internal void Show(CommandVariable variable, Action onEdited, Action openChoices)
    {
        Object.Name = variable.FieldName;
        Caption.Text = variable.Label;
        // Remembered before the first edit, so that a valid value can undo the warning colour.
        var normalColor = Caption.Color;
        if (variable.Choices != null)
        {
            Choice.Object.Active = true;
            Choice.Object.Find<Label>()!.Text = variable.Caption(variable.Text);
            Choice.Clicked.Subscribe(_ => openChoices());
        }
        else if (variable.IsFlag)
        {
            // Subscribing comes after the value is set, here and in the editors below, so that
            // filling the row doesn't count as an edit. The text must be one that bool.Parse
            // accepts.
            Flag.IsOn = bool.Parse(variable.Text);
            Flag.Object.Active = true;
            Flag.Changed.Subscribe(isOn => Set(isOn.ToString()));
        }
        else if (variable.HasRange)
        {
            Range.Min = (float)variable.Declaration.Min;
            Range.Max = (float)variable.Declaration.Max;
            Range.Value = float.Parse(variable.Text, CultureInfo.InvariantCulture);
            Range.Object.Active = true;
            // A slider at 2.718 stores "3" for a whole number and "2.72" otherwise.
            var format = variable.IsWhole ? "0" : "0.##";
            Range.Changed.Subscribe(value => Set(value.ToString(format, CultureInfo.InvariantCulture)));
        }
        else
        {
            Field.Text = variable.Text;
            Field.Object.Active = true;
            Field.Changed.Subscribe(Set);
        }

        void Set(string text)
        {
            Caption.Color = variable.TrySet(text) ? normalColor : WrongColor;
            onEdited();
        }
    }
}
