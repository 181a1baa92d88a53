using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

// A pooled view shows one thing after another. These arrows count only while theirs shows what the tutorial is after.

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

/// <summary>It does not point at the module that is open.</summary>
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
