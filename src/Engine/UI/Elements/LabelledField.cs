namespace Engine.UI;

/// <summary>A value that the player can change, with a text that says what it is. It can have the focus.</summary>
public class LabelledField<T> : VisualElement
{
    T value = default!;

    public LabelledField(string label)
    {
        var text = new VisualElement("Label");
        Label = text.Object.Add<Label>();
        Label.Text = label;
        Add(text);
        Object.Add<FieldFocus>();
    }

    public Label Label { get; }

    /// <summary>The part that shows the value.</summary>
    protected VisualElement VisualInput { get; } = new("Input");

    /// <summary>Writing another value raises a <see cref="ChangeEvent{T}"/>.</summary>
    public T Value
    {
        get => value;
        set
        {
            var before = this.value;
            if (EqualityComparer<T>.Default.Equals(before, value))
                return;
            SetValueWithoutNotify(value);
            Send(new ChangeEvent<T>(before, value));
        }
    }

    public virtual void SetValueWithoutNotify(T value) => this.value = value;
}

sealed class FieldFocus : Selectable;
