namespace Pexa.Meta.Presenters.Story;

static class RewardSlots
{
    /// <summary>Fills the slots with rewards in their order, and hides the parents of slots that stay empty.</summary>
    public static void Fill(this CardHolder[] slots, IReadOnlyList<IPoolablePresentationModel> rewards)
    {
        foreach (var (i, slot) in slots.Index())
        {
            slot.SetBinding(rewards.ElementAtOrDefault(i));
            slot.Object.Parent!.Active = i < rewards.Count;
        }
    }
}
