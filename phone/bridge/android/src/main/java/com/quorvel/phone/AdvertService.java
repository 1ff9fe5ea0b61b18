package com.quorvel.phone;

import android.view.ViewGroup;

/** Draws adverts into the pages, beside what it answers as a service. */
public interface AdvertService extends PhoneService {
    /**
     * {@code place} is as wide as the page has room for. It stays hidden until the page knows the height, and is taken
     * out of its window when the page is done with the advert.
     */
    void show(String unitId, ViewGroup place, AdvertEvents events);
}
