using Pexa.Utils.Reactive;

namespace Pexa.Meta.Presenters.RateUs;

/// <summary>A row of stars. A click on one lights it and all those before it.</summary>
public sealed class RateUsStarsViewSelector : UIElementBase
{
    public const string Active = "Active",
        Inactive = "Inactive";

    readonly ReactiveEvent<int> _selected = new();

    /// <summary>The buttons of the stars. Each has a state switcher on its object.</summary>
    public Button[] Buttons { get; set; } = [];

    /// <summary>Raised with the number of stars that were chosen, from 1.</summary>
    public IObservable<int> SelectedIndex => _selected;

    public static void Light(IEnumerable<StateSwitcher> stars, int count)
    {
        foreach (var (index, star) in stars.Index())
            star.SwitchState(index < count ? Active : Inactive);
    }

    public void Select(int count)
    {
        Light(Buttons.Select(button => button.Object.Get<StateSwitcher>()!), count);
        _selected.Raise(count);
    }

    protected override void OnEnabled()
    {
        foreach (var (index, button) in Buttons.Index())
        {
            button.Interactable = true;
            OnDisableDisposables.Add(button.Clicked.Subscribe(_ => Select(index + 1)));
        }
    }
}

/// <summary>Sets how many stars are lit before the player has chosen.</summary>
public sealed class RateUsStarsViewSetup : SceneBehaviour
{
    public int InitialStarsCount { get; set; } = 5;
    public StateSwitcher[] StarsSwitchers { get; set; } = [];

    protected override void OnEnabled()
    {
        if (StarsSwitchers.Length >= InitialStarsCount)
            RateUsStarsViewSelector.Light(StarsSwitchers, InitialStarsCount);
        else
            Log.Error(
                $"[RateUs] StarsViewSetup Error: should be at least {InitialStarsCount} but {StarsSwitchers.Length} switchers configured!"
            );
    }
}

/// <summary>Base of the classes that decide when the chosen stars are final.</summary>
public abstract class RateUsSubmissionBehaviour : UIElementBase
{
    public RateUsStarsViewSelector Stars { get; set; } = null!;

    /// <summary>Raised once, with the final number of stars.</summary>
    public abstract IObservable<int> StarSelected { get; }
}

/// <summary>Takes the first click as final, after a moment in which the player sees the stars light up.</summary>
public sealed class RateUsViaStarsInputOnly : RateUsSubmissionBehaviour
{
    public float SubmissionDelayInSeconds { get; set; } = 1;

    public override IObservable<int> StarSelected =>
        Stars
            .SelectedIndex.Take(1)
            .Do(_ => Array.ForEach(Stars.Buttons, button => button.Object.Get<Graphic>()?.CatchesPointer = false))
            .SelectMany(count => Streams.After(SubmissionDelayInSeconds, unscaled: true).Select(_ => count));
}

/// <summary>
/// Lets the player change the number of stars, also with the keys for left and right, until they submit it.
/// </summary>
public sealed class RateUsWithSubmission : RateUsSubmissionBehaviour
{
    IVirtualPromptButtonFactory _prompts = null!;
    int _count;

    public int StarsSelectedByDefault { get; set; } = 5;
    public Button Submit { get; set; } = null!;

    public override IObservable<int> StarSelected => Submit.OneShotClicked().Select(_ => _count);

    public void SetDependency(IVirtualPromptButtonFactory prompts) => _prompts = prompts;

    protected override void OnEnabled()
    {
        _count = StarsSelectedByDefault;
        Submit.Interactable = true;
        OnDisableDisposables.Add(Stars.SelectedIndex.Subscribe(count => _count = count));
        BindKey(UiKeyCommand.NavLeft, -1);
        BindKey(UiKeyCommand.NavRight, 1);
    }

    void BindKey(UiKeyCommand key, int step) =>
        OnDisableDisposables.Add(
            _prompts
                .Create(key, repeatOnHold: true, Object, clickSoundType: ClickSoundType.Common)
                .OnClick()
                .Subscribe(_ => Stars.Select(Math.Clamp(_count + step, 1, Stars.Buttons.Length)))
        );
}
