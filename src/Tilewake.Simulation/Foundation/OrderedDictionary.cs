namespace Tilewake.Foundation;

/// <summary>Returns the default value for a missing key. Keys and values come in the order in which they were added. Not in use.</summary>
public sealed class OrderedDictionary<TKey, TValue> : System.Collections.Generic.OrderedDictionary<TKey, TValue?> where TKey : notnull
{
    public OrderedDictionary() { }
    public OrderedDictionary(IDictionary<TKey, TValue?>? source) : base(source ?? new Dictionary<TKey, TValue?>()) { }

    public new TValue? this[TKey key]
    {
        get => this.GetValueOrDefault(key);
        set => base[key] = value;
    }

    public new List<TKey> Keys => [.. base.Keys];
    public new List<TValue?> Values => [.. base.Values];
}
