using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

// Arrows in pooled views, which show one thing after another. An arrow only counts while its view shows the target.

public sealed class MetaTutorialHeroCardClickElement : MetaTutorialClickElement
{
    int? _attachedId;

    public int TargetId { get; set; }

    public void AttachId(int heroId)
    {
        _attachedId = heroId;
        UpdateState();
    }

    protected override bool IsValidElement() => _attachedId == TargetId;
}

public sealed class MetaTutorialTabClickElement : MetaTutorialClickElement, ITabTutorialTarget
{
    string? _attachedAlias;

    public string TargetAlias { get; set; } = "";

    public void AttachAlias(string? alias)
    {
        _attachedAlias = alias;
        UpdateState();
    }

    protected override bool IsValidElement() => _attachedAlias == TargetAlias;
}

/// <summary>An arrow on the button of a module. It isn't shown while that module is open.</summary>
public sealed class MetaTutorialModuleButtonClickElement : MetaTutorialClickElement, IModuleButtonTutorialTarget
{
    IMetaTutorialContext? _context;
    ModuleName? _attachedModuleName;

    public ModuleName TargetModuleName { get; set; }

    public void SetDependencies(IMetaTutorialContext? context = null) => _context = context;

    public void AttachModuleName(ModuleName name)
    {
        _attachedModuleName = name;
        UpdateState();
    }

    protected override bool IsValidElement() => _attachedModuleName == TargetModuleName;

    protected override IObservable<bool> ObserveCondition(IMetaTutorialProvider tutorial) =>
        base.ObserveCondition(tutorial)
            .CombineLatest(_context!.CurrentModule, (isDue, open) => isDue && open != TargetModuleName);
}
