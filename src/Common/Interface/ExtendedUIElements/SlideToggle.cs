using Engine.Hosting;
using Engine.Input;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Common.Interface.ExtendedUIElements;

/// <summary>A toggle whose knob slides from off to on.</summary>
public sealed class SlideToggle : LabelledField<bool>
{
    const string Class = "slide-toggle",
        InputClass = "slide-toggle__input",
        KnobClass = "slide-toggle__input-knob",
        CheckedClass = "slide-toggle__input--checked",
        NoLabel = "Slide Toggle";

    readonly VisualElement _input,
        _knob;

    public SlideToggle(string label = NoLabel)
        : base(label)
    {
        AddClass(Class);
        _input = VisualInput;
        _input.AddClass(InputClass);
        Add(_input);
        _knob = new VisualElement("Knob");
        _knob.AddClass(KnobClass);
        _input.Add(_knob);
        Register<ClickEvent>(OnClick);
        Register<KeyDownEvent>(OnKeyDownEvent);
        Register<NavigationSubmitEvent>(OnNavigationSubmitEvent);
    }

    public override void SetValueWithoutNotify(bool value)
    {
        base.SetValueWithoutNotify(value);
        _input.EnableClass(CheckedClass, value);
    }

    void OnClick(ClickEvent click) => Toggle(click);

    void OnNavigationSubmitEvent(NavigationSubmitEvent submit) => Toggle(submit);

    void OnKeyDownEvent(KeyDownEvent key)
    {
        if (IsToggleKey(key))
            Toggle(key);
    }

    /// <summary>Handler for other events that should toggle the value.</summary>
    public void OnSwitch(ElementEvent happened)
    {
        Log.Info("OnSwitch!!!");
        if (happened is not KeyDownEvent key || IsToggleKey(key))
            Toggle(happened);
    }

    /// <summary>Whether a key toggles the value. In the game it doesn't, because keys already arrive as submit
    /// events.</summary>
    bool IsToggleKey(KeyDownEvent key) => IsEditorPanel && key.Key is (Key.Enter or Key.NumpadEnter or Key.Space);

    void Toggle(ElementEvent happened)
    {
        Value = !Value;
        happened.StopPropagation();
    }

    /// <summary>Lets a view contain a toggle: <c>"SlideToggleFactory": { "label": "Music", "value": true
    /// }</c>.</summary>
    public sealed class SlideToggleFactory : SceneBehaviour
    {
        public string Label { get; set; } = NoLabel;
        public bool Value { get; set; }
        public SlideToggle Element { get; private set; } = null!;

        protected override void OnAwake()
        {
            Element = new SlideToggle(Label) { Styles = UserInterface.Of(Stage.Picture).Views };
            Element.SetValueWithoutNotify(Value);
            Element.Object.SetParent(Object);
        }
    }
}
