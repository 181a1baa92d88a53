namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Collects the rows of a section, in the order in which they are shown. Each method returns the row that it adds.
/// </summary>
public sealed class SettingsBuilder(ICollection<IDisposable> disposables)
{
    readonly List<IPoolablePresentationModel> _elements = [];
    readonly Dictionary<int, IDescriptionLabelModel> _descriptions = [];

    public IReadOnlyList<IPoolablePresentationModel> Elements => _elements;
    public IReadOnlyDictionary<int, IDescriptionLabelModel> Descriptions => _descriptions;

    /// <summary>Disposes the subscription when the rows are created anew or the screen closes.</summary>
    public void Keep(IDisposable subscription) => disposables.Add(subscription);

    public T AddElement<T>(T row)
        where T : IPoolablePresentationModel
    {
        _elements.Add(row);
        if (row is IDisposable disposable)
            Keep(disposable);
        return row;
    }

    public T AddElementWithDescription<T>(T row, ILabelModel? title, ILabelModel description)
        where T : IPoolablePresentationModel
    {
        _descriptions[_elements.Count] = new DescriptionLabelModel(title, description);
        return AddElement(row);
    }

    /// <summary>Adds a row whose description has the row's name as its title.</summary>
    public T AddElementWithDescription<T>(T row, string descriptionAlias)
        where T : RegulatoryElementPresentationModel =>
        AddElementWithDescription(row, row.NameLabel ?? LabelModel.Default, LabelModel.Alias(descriptionAlias));

    public void AddHeader(string alias) => AddElement(new ScrollSeparatorPresentationModel(LabelModel.Alias(alias)));

    /// <summary>Adds a row whose value is stored when the player changes it. Showing the row stores nothing.</summary>
    public T AddSetting<T>(T row, string descriptionAlias, Action<int> store)
        where T : RegulatoryElementPresentationModel
    {
        Keep(row.Changes.Subscribe(store));
        return AddElementWithDescription(row, descriptionAlias);
    }

    /// <summary>Adds such a row without a description.</summary>
    public T AddSetting<T>(T row, Action<int> store)
        where T : RegulatoryElementPresentationModel
    {
        Keep(row.Changes.Subscribe(store));
        return AddElement(row);
    }

    public RegulatoryButtonElementPresentationModel AddButton(
        string titleAlias,
        string buttonAlias,
        ButtonState state,
        string descriptionAlias,
        Action click
    )
    {
        var row = new RegulatoryButtonElementPresentationModel(
            LabelModel.Alias(titleAlias),
            RegulatoryButtonElementPresentationModel.ButtonOf(buttonAlias, state)
        );
        Keep(row.Clicks.Subscribe(_ => click()));
        return AddElementWithDescription(row, descriptionAlias);
    }
}
