/*
 * Edits one line of text held in a string, with a caret and an anchor that span the selection.
 * Activate starts the editing and Deactivate ends it; in between, OnFrame takes typed letters and
 * then keys. Typing, pasting and deleting all go through Replace, which sets the Text property,
 * and that raises Changed. Show then brings the label, caret and selection into line with the
 * state, so it has to run after each change to the caret, the anchor or IsEditing.
 */
using System.Numerics;
using System.Reactive;
using Engine.Hosting;
using Engine.Input;
using Engine.Reactive;

namespace Engine.UI;

/// <summary>
/// Letters and Digits restrict what Write lets in, but not text assigned from code. Password
/// accepts the same as Any; it is shown as dots and can't be copied or cut.
/// </summary>
public enum TextContent
{
    Any,
    Letters,
    Digits,
    Password,
}

/// <summary>State of an on-screen keyboard. Machines with a keyboard of their own never show one.</summary>
public enum ScreenKeyboard
{
    None,
    Visible,
    Done,
    Canceled,
}

/// <summary>An editable line of text.</summary>
public class InputField : Selectable, IPointerClick, ISubmit, ICancel, IDrag
{
    const float FirstRepeat = 0.42f,
        NextRepeat = 0.035f;
    static readonly Key[] Repeated = [Key.Backspace, Key.Delete, Key.LeftArrow, Key.RightArrow];

    readonly ReactiveEvent<string> changed = new(),
        submitted = new();
    readonly ReactiveEvent<Unit> deselected = new(),
        clicked = new();
    string text = "";
    /// <summary>
    /// Indexes from 0 to the text's length. The selection lies between them, in either order; when
    /// they are equal, nothing is selected.
    /// </summary>
    int caret,
        anchor;
    /// <summary>
    /// Seconds since the caret was last shown afresh, and seconds until the held key repeats.
    /// </summary>
    float blink,
        wait;
    Key held;
    IDisposable? typing;

    /// <summary>
    /// Has to be set before the field is enabled. Its object's parent needs a RectTransform, whose
    /// width is taken as the visible part of the text.
    /// </summary>
    public Label Label { get; set; } = null!;

    /// <summary>Shown while the field is empty.</summary>
    public Label? Hint { get; set; }
    public RectTransform? Caret { get; set; }
    public RectTransform? Selection { get; set; }

    /// <summary>The greatest number of characters; 0 for no limit.</summary>
    public int Limit { get; set; }
    public TextContent Content { get; set; }

    /// <summary>Gets the text, the caret's index and the typed character; returns the character to insert, or 0 for
    /// none.</summary>
    public Func<string, int, char, char>? Filter { get; set; }

    public bool IsEditing { get; private set; }
    public ScreenKeyboard Keyboard => ScreenKeyboard.None;

    public IObservable<string> Changed => changed;
    public IObservable<string> Submitted => submitted;
    public IObservable<Unit> Deselected => deselected;
    public IObservable<Unit> Clicked => clicked;

    public string Text
    {
        get => text;
        set
        {
            value = Limit > 0 && value.Length > Limit ? value[..Limit] : value;
            if (text == value)
                return;
            text = value;
            // Both indexes are brought into the new text before Show and the listeners of Changed
            // use them.
            caret = Math.Min(caret, text.Length);
            anchor = Math.Min(anchor, text.Length);
            // Text set earlier is shown by OnEnabled.
            if (IsRunning)
                Show();
            changed.Raise(text);
        }
    }

    /// <summary>Begins the typing: in place of the whole text, or at its end.</summary>
    public void Activate(bool selectsAll = true)
    {
        if (!IsInteractable)
            return;
        UI.Focus.Select(Object);
        // A field that is already being edited keeps its caret and selection.
        if (!IsEditing)
        {
            caret = text.Length;
            anchor = selectsAll ? 0 : caret;
        }
        IsEditing = true;
        blink = 0;
        Show();
    }

    public void Deactivate()
    {
        if (!IsEditing)
            return;
        // Cleared before Show, which hides the caret by it, and before the event, so that a second
        // call from a listener does nothing.
        IsEditing = false;
        Show();
        deselected.Raise(Unit.Default);
    }

    public void OnPointerClick(PointerData pointer)
    {
        clicked.Raise(Unit.Default);
        // Read before Activate changes it: the first click selects the whole text, and only a
        // later one places the caret. The click that ends a drag leaves the dragged selection
        // alone.
        var wasEditing = IsEditing;
        Activate();
        if (wasEditing && !pointer.IsDragging)
            caret = anchor = IndexAt(pointer.Position);
        Show();
    }

    public void OnDrag(PointerData pointer)
    {
        if (!IsEditing)
            return;
        // Only the caret follows the pointer; the anchor stays, so the selection grows from there.
        caret = IndexAt(pointer.Position);
        Show();
    }

    int IndexAt(Vector2 screen)
    {
        if (!Label.Rect.ScreenToLocal(screen, out var point))
            return text.Length;
        // Finds the nearest caret position; on a tie the lower index wins. With positions at 0, 10
        // and 20, a point at 14 gives index 1. The label must show one character for each one in
        // the text, or the indexes wouldn't match.
        var best = 0;
        for (var i = 1; i <= text.Length; i++)
            if (MathF.Abs(Label.CaretAt(i).X - point.X) < MathF.Abs(Label.CaretAt(best).X - point.X))
                best = i;
        return best;
    }

    public void OnSubmit()
    {
        if (!IsEditing)
        {
            Activate();
            return;
        }
        // Ends the editing first, so Deselected comes before Submitted, and a listener of
        // Submitted can activate the field again.
        Deactivate();
        submitted.Raise(text);
    }

    public void OnCancel() => Deactivate();

    public override void OnDeselect() => Deactivate();

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        // With markup, the label's characters would no longer match the indexes in the text.
        Label.HasMarkup = false;
        Label.Wraps = false;
        Show();
        // The letters of a frame were typed before the key that ends the editing, so they are written before anybody
        // hears that key.
        typing = UI.Devices.Events.Subscribe(_ => WriteTyped());
    }

    protected internal override void OnDisabled()
    {
        typing?.Dispose();
        base.OnDisabled();
    }

    protected internal override void OnFrame(in FrameTime time)
    {
        base.OnFrame(time);
        if (!IsEditing)
            return;
        UI.Devices.TakesText = true;
        // Letters go in before keys such as Backspace act on the text.
        WriteTyped();
        HandleKeys(UI.Devices, time.UnscaledDelta);
        blink += time.UnscaledDelta;
        if (Caret != null)
            Caret.Object.Active = blink % 1 < 0.55f;
    }

    void WriteTyped()
    {
        if (!IsEditing)
            return;
        var typed = UI.Devices.Typed;
        // Emptied at once, since both the event subscription and OnFrame call this and would
        // otherwise write the same letters twice.
        UI.Devices.Typed = "";
        foreach (var letter in typed)
            Write(letter);
    }

    void HandleKeys(InputDevices devices, float delta)
    {
        var command = devices.IsDown(Key.LeftCtrl) || devices.IsDown(Key.RightCtrl);
        // French keyboards have the A at the place of the Q.
        if (command && devices.WasPressed(devices.LetterOf(Key.Q) == "A" ? Key.Q : Key.A))
            Move(text.Length, keepsAnchor: true, from: 0);
        if (
            command
            && (devices.WasPressed(Key.C) || devices.WasPressed(Key.X))
            && caret != anchor
            && Content != TextContent.Password
        )
        {
            devices.Clipboard.Text = text[Math.Min(caret, anchor)..Math.Max(caret, anchor)];
            if (devices.WasPressed(Key.X))
                Remove(anchor);
        }
        // Pasted characters pass the same checks as typed ones, so line breaks are dropped and the
        // limit holds. Changed is raised for each character that alters the text.
        if (command && devices.WasPressed(Key.V))
            foreach (var letter in devices.Clipboard.Text)
                Write(letter);
        if (devices.WasPressed(Key.Home))
            Move(0, Shift());
        if (devices.WasPressed(Key.End))
            Move(text.Length, Shift());
        foreach (var key in Repeated)
        {
            // A key acts when pressed, again after FirstRepeat, then every NextRepeat, at most
            // once a frame. Only the key pressed last counts down. At 60 frames a second that is
            // the 26th frame after the press, then every third.
            if (devices.WasPressed(key))
            {
                held = key;
                wait = FirstRepeat;
            }
            else if (held != key || !devices.IsDown(key) || (wait -= delta) > 0)
                continue;
            else
                wait = NextRepeat;
            switch (key)
            {
                case Key.LeftArrow:
                    Move(Step(-1, command), Shift());
                    break;
                case Key.RightArrow:
                    Move(Step(1, command), Shift());
                    break;
                case Key.Backspace:
                    Remove(Step(-1, command));
                    break;
                default:
                    Remove(Step(1, command));
                    break;
            }
        }

        bool Shift() => devices.IsDown(Key.LeftShift) || devices.IsDown(Key.RightShift);
    }

    /// <summary>The next index where the caret may stand, which is never within a letter of several
    /// characters.</summary>
    int Step(int direction, bool wholeWord)
    {
        // By word, it stops where a space lies before the index and none after it: in "one two",
        // both 7 going left and 0 going right lead to 4. Otherwise it passes over low surrogates
        // and combining marks.
        var index = caret;
        do index += direction;
        while (
            index > 0
            && index < text.Length
            && (
                wholeWord
                    ? text[index - 1] != ' ' || text[index] == ' '
                    : char.IsLowSurrogate(text[index])
                        || char.GetUnicodeCategory(text[index])
                            is System.Globalization.UnicodeCategory.NonSpacingMark
                                or System.Globalization.UnicodeCategory.SpacingCombiningMark
            )
        );
        // At either end the first step leaves the text, which ends the loop at once; this brings
        // the index back.
        return Math.Clamp(index, 0, text.Length);
    }

    /// <summary>
    /// Without keepsAnchor the selection collapses at the new place. With it, the anchor stays or
    /// goes to from, as when selecting all.
    /// </summary>
    void Move(int to, bool keepsAnchor, int? from = null)
    {
        caret = to;
        if (!keepsAnchor)
            anchor = to;
        else if (from is { } start)
            anchor = start;
        Show();
    }

    void Remove(int to)
    {
        // A selection is removed in place of the range up to the given index.
        if (anchor != caret)
            to = anchor;
        Replace(Math.Min(caret, to), Math.Max(caret, to), "");
    }

    void Write(char letter)
    {
        if (char.IsControl(letter))
            return;
        if (Filter != null)
            letter = Filter(text, caret, letter);
        if (
            letter == 0
            || Content == TextContent.Digits && !char.IsAsciiDigit(letter)
            || Content == TextContent.Letters && !char.IsLetter(letter)
        )
            return;
        var from = Math.Min(caret, anchor);
        var to = Math.Max(caret, anchor);
        // The selected characters are about to go, so they don't count: with a limit of 5, a full
        // text takes a letter only if something is selected.
        if (Limit == 0 || text.Length - (to - from) < Limit)
            Replace(from, to, letter.ToString());
    }

    void Replace(int from, int to, string with)
    {
        var after = string.Concat(text.AsSpan(0, from), with, text.AsSpan(to));
        // Set before Text, whose setter shows the field and raises Changed with the new caret.
        caret = anchor = Math.Min(from + with.Length, after.Length);
        Text = after;
        // The setter returns early when the text stays the same, as when an "a" is typed over a
        // selected "a", yet the caret has moved.
        Show();
    }

    void Show()
    {
        blink = 0;
        // Set before the calls to CaretAt below, which measure the label's text. One dot for each
        // character keeps the indexes equal.
        Label.Text = Content == TextContent.Password ? new string('•', text.Length) : text;
        if (Hint != null)
            Hint.Object.Active = text.Length == 0;
        // Text that is longer than the field is shifted left, so that the caret stays visible.
        var view = Label.Object.Parent!.Get<RectTransform>()!.Size.X;
        var caretX = Label.CaretAt(caret).X - Label.Rect.Rect.Min.X;
        Label.Rect.AnchoredPosition = Label.Rect.AnchoredPosition with
        {
            X = IsEditing ? MathF.Min(0, view - caretX - 8) : 0,
        };
        if (Caret != null)
        {
            Caret.Object.Active = IsEditing;
            Caret.AnchoredPosition = new Vector2(caretX + 1, 0);
        }
        if (Selection == null)
            return;
        var anchorX = Label.CaretAt(anchor).X - Label.Rect.Rect.Min.X;
        Selection.Object.Active = IsEditing && anchor != caret;
        Selection.AnchoredPosition = new Vector2(MathF.Min(caretX, anchorX), 0);
        Selection.SizeDelta = Selection.SizeDelta with { X = MathF.Abs(caretX - anchorX) };
    }
}
