using Kestro.UIBlocker;

namespace Pexa.Meta.Presenters;

/// <summary>
/// An arrow on a button, for one step of the tutorial. It must be inside that button. It shows while the step is due
/// and the button can be clicked, so it never leaves the player with nothing to do.
/// </summary>
public class MetaTutorialClickElement : UIElementBase
{
    public const string BLOCK_INFO = "ClickTutorialBlock";

    /// <summary>One above that of the ring and the arrow in <c>content/views/tutorial</c>.</summary>
    const int OrderOfKeys = 9;

    readonly CompositeDisposable _step = [];
    IMetaTutorialProvider? _tutorial;
    IUIBlockerDataQueue _blocker = null!;
    UIBlockData? _blockData;
    Button _button = null!;
    bool _isReady;

    public int Id { get; set; }
    public int SubId { get; set; }

    /// <summary>Whether everything except the button is blocked while the arrow is due.</summary>
    public bool BlockUi { get; set; }
    public bool CompletesTutorial { get; set; }
    public SceneObject Highlight { get; set; } = null!;

    /// <summary>Button that the arrow points at; if null, the nearest one above.</summary>
    public Button? ClickArea { get; set; }

    /// <param name="tutorial">Null in a match, which has no tutorial of this kind.</param>
    public void SetDependency(IUIBlockerDataQueue blocker, IMetaTutorialProvider? tutorial = null)
    {
        _blocker = blocker;
        _tutorial = tutorial;
    }

    protected virtual bool IsValidElement() => true;

    protected virtual IObservable<bool> ObserveCondition(IMetaTutorialProvider tutorial) =>
        tutorial.ObserveTutorialCondition(Id, SubId);

    protected override void OnEnabled() => UpdateState();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Deactivate();
    }

    protected void UpdateState()
    {
        Deactivate();
        if (!IsRunning || _tutorial is not { } tutorial || tutorial.IsCompleted(Id))
            return;
        if (!tutorial.HasDefinition(Id))
        {
            Log.Error($"Tutorial {Id} not found, on {Object.Name}");
            return;
        }
        if (!IsValidElement())
            return;
        _button = ClickArea ?? ButtonAbove();
        var canBePressed = Streams.Watch(() => _button.Interactable);
        _step.Add(
            ObserveCondition(tutorial)
                .Select(isDue => isDue ? canBePressed : Observable.Return(false))
                .Switch()
                .Subscribe(SetReady)
        );
        _step.Add(_blocker.CurrentItem.Subscribe(_ => UpdateHighlight()));
        _step.Add(
            _button.Clicked.Where(_ => CompletesTutorial && _isReady).Subscribe(_ => tutorial.MarkTutorialComplete(Id))
        );
    }

    Button ButtonAbove()
    {
        for (var above = Object; above != null; above = above.Parent)
            if (above.Get<Button>() is { } button)
                return button;
        throw new InvalidOperationException($"The tutorial's arrow {Object} is in no button and names no clickArea.");
    }

    void Deactivate()
    {
        _step.Clear();
        _isReady = false;
        DisableBlock();
        ShowHighlight(false);
    }

    void SetReady(bool isReady)
    {
        Log.Info($"[Tutorial] tutorial ({Id}, {SubId}) state: {isReady}");
        _isReady = isReady;
        if (isReady)
            EnableBlock();
        else
            DisableBlock();
        UpdateHighlight();
    }

    /// <summary>Shows or hides the arrow. It waits until dialogs, transitions and searches are over.</summary>
    void UpdateHighlight() => ShowHighlight(_isReady && _blocker.CurrentItem.Value == _blockData);

    void ShowHighlight(bool isShown)
    {
        if (Highlight.Active == isShown)
            return;
        Highlight.Active = isShown;

        // The pictures of the button's keys hang over its edge, where the ring would cut them.
        var keys = new List<PromptButtonBase>();
        _button.Object.FindAll(keys);
        foreach (var canvas in keys.Select(key => key.Object.GetOrAdd<Canvas>()))
        {
            canvas.SortingOrder = OrderOfKeys;
            canvas.OverridesSorting = isShown;
        }
    }

    void EnableBlock()
    {
        if (!BlockUi || _blockData != null)
            return;
        _blockData = new UIBlockerBuilder()
            .BlockAll()
            .AddToUnblocked(_button.Object, includeChilds: true)
            .Build(BLOCK_INFO);
        _blocker.Enqueue(_blockData, UIBlockQueuePriority.Default);
    }

    void DisableBlock()
    {
        if (_blockData is not { } block)
            return;
        _blockData = null;
        _blocker.Dequeue(block);
    }
}
