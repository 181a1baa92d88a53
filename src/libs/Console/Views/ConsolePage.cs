/*
 * Keeps a stack of views and draws only the last one. Show replaces the stack, Push adds to it and
 * TryGoBack takes one off. Each of them calls HideTop before it changes the list and ShowTop after
 * it, so that only the view on top can trigger Fill. Fill rebuilds the rows from the view's nodes,
 * and the row of a variable can in turn push a page with its choices.
 */
namespace Kestro.DevConsole;

/// <summary>Shows the topmost of a stack of views: a command, and on top of it a drop-down or the results of the
/// command.</summary>
public sealed class ConsolePage : SceneBehaviour
{
    readonly List<ViewBuilder> _views = [];
    readonly ReactiveEvent<CommandEntry> _runPressed = new();
    UserInterface _ui = null!;

    public Label Heading { get; set; } = null!;
    public Button Back { get; set; } = null!;
    public ScrollRect Rows { get; set; } = null!;
    public SceneObject Footer { get; set; } = null!;
    public Label Problem { get; set; } = null!;
    public Button Run { get; set; } = null!;

    internal IObservable<CommandEntry> RunPressed => _runPressed;

    ViewBuilder? Top => _views.LastOrDefault();
    /// <summary>
    /// Null if the top view is not the page of a command, which hides the footer on pages of
    /// choices.
    /// </summary>
    CommandEntry? Entry => (Top as CommandViewBuilder)?.Entry;

    public void SetDependency(UserInterface ui) => _ui = ui;

    protected override void OnAwake()
    {
        Back.Clicked.Subscribe(_ => TryGoBack());
        Run.Clicked.Subscribe(_ => _runPressed.Raise(Entry!));
    }

    /// <summary>
    /// A view that outlives the page would otherwise keep calling Fill on it.
    /// </summary>
    protected override void OnDestroyed() => HideTop();

    /// <summary>Replaces everything that was shown. Null leaves the page empty.</summary>
    internal void Show(ViewBuilder? view)
    {
        HideTop();
        _views.Clear();
        if (view != null)
            _views.Add(view);
        ShowTop();
    }

    internal void Push(ViewBuilder view)
    {
        HideTop();
        _views.Add(view);
        ShowTop();
        _ui.Focus.Select(Back.Object);
    }

    internal bool TryGoBack()
    {
        // The bottom view is never taken off here: with one view or none, nothing changes and the
        // result is false.
        if (_views.Count < 2)
            return false;
        HideTop();
        _views.RemoveAt(_views.Count - 1);
        ShowTop();
        if (Run.IsRunning)
            _ui.Focus.Select(Run.Object);
        return true;
    }

    internal void ShowProblem(string? problem) => Problem.Text = problem ?? "";

    void HideTop()
    {
        // Top is read from the list, so this has to run while the old view is still the last one.
        Top?.Changed -= Fill;
        Top?.OnPrepareToHide();
    }

    void ShowTop()
    {
        // The view prepares before Fill is subscribed, so a Rebuild during its preparation doesn't
        // draw the rows twice.
        Top?.OnPrepareToShow();
        Top?.Changed += Fill;
        Heading.Text = Top?.Title ?? "";
        Back.Object.Active = _views.Count > 1;
        Footer.Active = Entry is { IsExecutable: true };

        var rows = Rows.Object.Get<RectTransform>()!;
        // Lifts the lower edge of the rows above the footer: a footer of height 40 gives 40, a
        // hidden one 0.
        rows.OffsetMin = rows.OffsetMin with { Y = Footer.Active ? Footer.Get<RectTransform>()!.SizeDelta.Y : 0 };
        ShowWrongVariable();
        Fill();
        Rows.JumpTo(default);
    }

    /// <summary>
    /// Shows the first problem in the order of the variables. If there is none the text is cleared,
    /// even if it was the reason why a run failed.
    /// </summary>
    void ShowWrongVariable() =>
        ShowProblem(Entry?.Variables.Select(variable => variable.Problem).FirstOrDefault(problem => problem != null));

    void Fill()
    {
        Rows.Content.Object.DestroyChildren();
        foreach (var node in Top?.Nodes ?? [])
            AddRow(node);
    }

    void AddRow(ViewNode node)
    {
        var parent = Rows.Content.Object;
        switch (node)
        {
            case CategoryNode category:
                _ui.AddHeading(parent, category.Title, category.Icon);
                break;
            case TextNode text:
                _ui.Views!.Create<Label>("console/Text", parent).Text = text.Text;
                break;
            case ChoiceNode choice:
                var entry = _ui.AddEntry(parent, choice.Text, choice.Choose);
                entry.IsChosen = choice.IsChosen;
                break;
            case VariableNode { Variable: var variable }:
                var row = _ui.Views!.Create<VariableRow>("console/Variable", parent);
                // Each edit checks the variables again, so correcting one brings up the problem of
                // the next. A choice closes its page through TryGoBack.
                row.Show(variable, ShowWrongVariable, () => Push(new ChoiceViewBuilder(variable, () => TryGoBack())));
                break;
        }
    }
}
