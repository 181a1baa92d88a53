namespace Pexa.Meta.Presenters.Story;

static class RewardSlots
{
    /// <summary>Shows as many rewards as there are slots, and hides the parents of the slots that are left over.</summary>
    public static void Fill(this CardHolder[] slots, IReadOnlyList<IPoolablePresentationModel> rewards)
    {
        foreach (var (i, slot) in slots.Index())
        {
            slot.SetBinding(rewards.ElementAtOrDefault(i));
            slot.Object.Parent!.Active = i < rewards.Count;
        }
    }
}
